/** A piece of SQL with its values. Pieces nest, and what stands in `${}` is bound: a value never becomes SQL. */
export class Sql {
  constructor(
    readonly texts: string[],
    readonly values: unknown[],
  ) {}

  get text(): string {
    return this.texts.reduce((text, part, index) => `${text}$${index}${part}`)
  }
}

export function sql(texts: TemplateStringsArray, ...parts: unknown[]): Sql {
  const whole = new Sql([texts[0] ?? ''], [])
  parts.forEach((part, index) => {
    append(whole, part instanceof Sql ? part : new Sql(['', ''], [part]))
    append(whole, raw(texts[index + 1] ?? ''))
  })
  return whole
}

/** Text of the program's own, never of a client. */
export const raw = (text: string) => new Sql([text], [])

export const column = (name: string) => raw(`"${name.replaceAll('"', '""')}"`)

export const json = (value: unknown) => sql`${JSON.stringify(value)}::jsonb`

export function join(pieces: Sql[], joint: string): Sql {
  const whole = new Sql([''], [])
  pieces.forEach((piece, index) => {
    if (index) append(whole, raw(joint))
    append(whole, piece)
  })
  return whole
}

/** Every condition holds; none at all is true. */
export const allOf = (conditions: Sql[]) => (conditions.length ? sql`(${join(conditions, ' AND ')})` : raw('TRUE'))

/** One condition holds at least; none at all is false. */
export const anyOf = (conditions: Sql[]) => (conditions.length ? sql`(${join(conditions, ' OR ')})` : raw('FALSE'))

function append(whole: Sql, piece: Sql): void {
  const [first = '', ...others] = piece.texts
  whole.texts.push(`${whole.texts.pop() ?? ''}${first}`, ...others)
  whole.values.push(...piece.values)
}
