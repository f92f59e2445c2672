/** Stored content says yes in several ways; `isOn` reads them. */
export type Flag = boolean | number | string | null | undefined

/** File names below the media base address; "" or absent means none. An article is text, whole or in paragraphs. */
export interface Media {
  image?: string
  audio?: string
  video?: string
  article?: string | { text?: string }[]
}

export interface Instruction {
  text?: string
  /** Show the lines of `multi_text` instead of `text`. */
  multi_line?: Flag
  multi_text?: { text: string }[]
  media?: Media
}

export interface Question {
  text?: string
  media?: Media
  /** Of a board game: its size, and whether it has one die or two. */
  rows?: number | string
  cols?: number | string
  singledice?: Flag
}

export interface AssetInfo {
  /** The item's index in the list that is played; set by the player. */
  id?: number
  asset_type_alias: string
  asset_subtype?: string
  is_presentation?: Flag
  case_sensitive?: Flag
  [typeSetting: string]: unknown
}

/** What the learner has done with an item so far; kept in the item itself. */
export interface AnswerSlots {
  /** `[]` until the learner answers; then in the shape of the exercise type. */
  user_answer: unknown
  showanswervalue: boolean
  /** There is an answer that has not been submitted. */
  exeattempt: boolean
  correct: boolean
  disableoptions: boolean
}

export interface ExerciseOptions extends Partial<AnswerSlots> {
  question?: Question
  /** The rows of the exercise, in the shape of its type. */
  content?: unknown
  is_child?: Flag
  reference_assets?: { value: string }[]
  [typeSetting: string]: unknown
}

export interface ExercisePage {
  instruction?: Instruction
  global_object?: { media?: Media }
  options: ExerciseOptions
  preference?: Record<string, unknown>
  [typeSetting: string]: unknown
}

/** One exercise, as its asset record carries it. */
export interface AssetContent {
  content: { info: AssetInfo; epage: ExercisePage }
  /** The four below are added by the player. */
  assetId?: string
  assetName?: string
  /** What the exercise needed from the server before it could be played. */
  fetched?: unknown
  /** It will never get that. */
  isUnusable?: boolean
}

/** An asset's content, stored as it is or as JSON text; undefined for what is none. */
export function readContent(stored: unknown): AssetContent | undefined {
  try {
    const asset = (typeof stored === 'string' ? JSON.parse(stored) : stored) as Partial<AssetContent> | null
    if (asset?.content?.info && asset.content.epage?.options) return asset as AssetContent
    console.error('An asset lacks its content', asset)
  } catch (error) {
    console.error('An asset cannot be read', error)
  }
  return undefined
}
