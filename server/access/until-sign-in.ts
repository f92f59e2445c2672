import type { NullableId } from '@feathersjs/feathers'
import type { OpenCall } from './caller'

/** What answers a client on whose connection nobody has signed in. */
interface BeforeSignIn {
  find?(call: OpenCall): unknown
  create?(body: Record<string, unknown>, call: OpenCall): unknown
  patch?(id: NullableId, body: Record<string, unknown>, call: OpenCall): unknown
}

/** Calls go to `before` until somebody has signed in on their connection, and from then on to `service`. */
export function untilSignIn<Service extends object>(before: BeforeSignIn, service: Service): Service {
  const methods = Object.entries(before).map(([name, answerNobody]) => {
    const answer = service[name as keyof Service] as typeof answerNobody
    return [
      name,
      (...sent: [never, never, never]) =>
        ((sent.at(-1) as unknown as OpenCall).caller ? answer : answerNobody)(...sent),
    ]
  })
  return { ...service, ...Object.fromEntries(methods) }
}
