import type { AssetInfo } from '@records/content/asset-content'
import { GAP_SUBTYPES } from '@records/content/asset-types'

/** What is presented rather than exercised: there is no answer to review. */
export const isPresented = (code: string) => ['ILT', 'WORD', 'MEDIA'].includes(code)

/** What the reports call the types of exercises; the legend of a phone knows only those with a short name. */
export const assetTypeNames: Partial<Record<string, [full: string, short?: string]>> = {
  MC: ['Multiple Choice', 'MCQ'],
  TF: ['True and False', 'TNF'],
  FIB: ['Fill in the Blanks', 'FIB'],
  JW: ['Jumble Words', 'JBW'],
  OO: ['Select Word', 'SLW'],
  COMP: ['Comprehenstion', 'COM'],
  DIC: ['Dictation', 'DIC'],
  SB: ['Syllable Breakup', 'SYB'],
  REC: ['Recording', 'REC'],
  MATCH: ['Match the following', 'MTF'],
  TFS: ['True and False Select', 'TNF'],
  IE: ['Insert Element', 'IEL'],
  RTS: ['Rearrange the Vertical', 'RVE'],
  NB: ['Notebox', 'NTB'],
  CI: ['Context Info', 'REC'],
  SF: ['Sentence Formation', 'JBW'],
  OP: ['Object Pair', 'OBP'],
  WORD: ['Vocabulary', 'VOC'],
  RA: ['Read Along', 'REC'],
  SFA: ['Sentence Formation Audio'],
  SFI: ['Sentence Formation Image'],
  WS: ['Word Spell'],
  BINGO: ['Boggle'],
  THESAURUS: ['Thesaurus'],
  CB: ['Conversation Builder'],
  BOOK: ['Book'],
}

const gapKinds: Partial<Record<string, string>> = {
  [GAP_SUBTYPES.select]: 'select-option',
  [GAP_SUBTYPES.drag]: 'Drag & Drop',
}

/** The code of a type, and for gaps how they are filled. */
export function typeText({ asset_type_alias: code, asset_subtype: subtype }: AssetInfo): string {
  return code === 'FIB' && subtype ? `${code} - ${gapKinds[subtype] ?? 'Typo'}` : code
}
