import type { AssetContent } from './asset-content'

/*
 * An instructor-led page: a tree of rows, cells and blocks, and the script by which a teacher steps through it. Pages
 * are authored elsewhere and never checked, so everything may be missing.
 */

/** A number and its text are the same id. */
export type ElementId = string | number
type List<Entry> = Entry[] | null

export interface IltContent {
  content?: List<IltNode>
  action_button?: IltScript | null
}

export interface IltNode {
  /** A node stands in the one that `parent` names, wherever it is listed. */
  myId?: { self: ElementId; parent: ElementId | null }
  type?: string
  /** Says which block the texts, pictures and buttons among `items` become. */
  mime?: string
  style?: IltStyle | null
  items?: List<IltNode>
  /** Markup, or the name of a file. */
  source?: string | null
  class?: string
  /** What a double click on a button does. */
  action?: { click?: List<IltButtonAction> }
  /** False gives a button the colour, picture and border of its style. */
  useOldStyle?: boolean | string
}

export interface IltStyle {
  decoration_classes?: List<string>
  width?: string
  height?: string
  /** A cell that begins with a button keeps its width. */
  set_button?: boolean
  align?: 'left' | 'center' | 'right' | 'justify'
  objectFit?: string
  minHeight?: string
  maxHeight?: string
  /** The name of a class. */
  fontSize?: string
  background?: { color?: string; image?: string }
  borderColor?: string
  borderStyle?: string
  borderRadius?: number
}

export interface IltChat extends Omit<IltNode, 'items'> {
  members?: List<{ name: string; image?: string }>
  items?: List<IltChatItem>
}

export interface IltChatItem {
  person?: string
  text?: string
  alttext?: string
  /** The text word by word; `index` counts from 1. */
  richtext?: List<{ index: number; word: string; beautify: string; context?: { media?: { audio?: string } } }>
}

export interface IltScript {
  init?: { action?: List<IltStep> } | null
  /** "controlbtn" is the button in the bar; any other id is that of an element on the page. */
  buttons?: List<{ buttonId: ElementId; click?: List<IltStep> }>
  media?: List<{ mediaId: ElementId; onended?: List<IltStep> }>
}

export interface IltStep {
  /** What the control button reads while this step is the next. */
  displayString?: string
  items?: List<IltStepItem>
}

export interface IltStepItem {
  action: string
  referances?: List<ElementId>
  /** Sound files. */
  source?: List<string>
}

export interface IltButtonAction {
  action_name: string
  ref_ids?: List<ElementId>
  source?: List<string>
}

/** An entry of a group. Only the preview of pages reads more than `value`, the member's uid. */
export interface GroupEntry {
  value: string
  internal?: boolean | null
  parent?: string
  order?: number
}

/** Any other kind of asset is an empty page. */
export const pageOf = (asset?: AssetContent): IltContent => asset?.content.epage.options.content ?? {}
