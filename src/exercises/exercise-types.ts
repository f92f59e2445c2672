/*
 * Ties each playable asset to the rules it follows and the component that shows it. The table is
 * searched from the top and the first line that fits ends the search, so a line narrowed by
 * subtype, flag or preview has to stand above the general line of the same code. Rules are
 * imported at once, while each component is wrapped in late around its own import call. The
 * wrapped components must be declared before the table, which reads them as the module loads. The
 * list in fetchCommonest reuses the same constants, so a component has one wrapper for both uses.
 */
import type { AssetInfo } from '@records/content/asset-content'
import { GAP_SUBTYPES } from '@records/content/asset-types'
import { fetchCode, late } from '@/components/screen/late'
import { comprehensionChoice, multiple } from './families/choice/multiple'
import { selectWord } from './families/choice/select-word'
import { trueFalse } from './families/choice/true-false'
import { trueFalseSelect } from './families/choice/true-false-select'
import { typeIn, type ExerciseType } from './contract/exercise-type'
import { conversationBuilder } from './families/conversation/conversation-builder'
import { fibTypo } from './families/gaps/fib-typo'
import { offeredWords } from './families/gaps/offered-words'
import { jumbleWord } from './families/ordering/jumble-word'
import { wordCards } from './families/word-study/word-cards'
import { wordsWave } from './families/word-study/words-wave'
import { sentenceChips, sentenceList } from './families/ordering/rearrange'
import { match, objectPair } from './families/matching/match'
import { sentenceFormation } from './families/sentences/sentence-formation'
import { sentenceGame } from './families/sentences/game/sentence-game'
import { showcase } from './families/sentences/showcase'
import { wordGroup } from './families/sentences/word-group'
import { breaksByItem } from './families/syllables/breaks-by-item'
import { breaksByWord } from './families/syllables/breaks-by-word'
import { dictation } from './families/typing/dictation'
import { thesaurus } from './families/typing/thesaurus'
import { insertElement } from './families/words/insert-element'
import { audioVideoPair } from './families/pairs/audio-video-pair'
import { book } from './families/book/book'
import { noteBox } from './families/note-box/note-box'
import { readAlong } from './families/read-along/read-along'
import { contextInfo } from './families/recording/context-info'
import { recording } from './families/recording/recording'
import { boardGame } from './families/board-game/board-game'
import { svgDraw } from './families/drawings/svg-draw'
import { canvasPresentation } from './families/films/canvas-presentation'
import { mediaAsset } from './families/films/media-asset'
import { svgPaint } from './families/drawings/svg-paint'
import { bingo } from './families/word-games/bingo/bingo'
import { wordSpell } from './families/word-games/word-spell'

/**
 * The import sits inside a function, so its code is not requested until that function is called.
 * One view serves two lines, MC with the rules multiple and COMP of one subtype with
 * comprehensionChoice, and a change to it has to suit both.
 */
const Multiple = late(() => import('./families/choice/Multiple.vue'))
/**
 * Shown for two codes with the same rules: TF, and each COMP that the subtype line lets through. A
 * COMP without a subtype ends here too, since undefined does not equal the subtype asked for.
 */
const TrueFalse = late(() => import('./families/choice/TrueFalse.vue'))
const TrueFalseSelect = late(() => import('./families/choice/TrueFalseSelect.vue'))
const SelectWord = late(() => import('./families/choice/SelectWord.vue'))
/**
 * Goes with the rules conversationBuilder; the path has to keep the spelling of the .vue file, not
 * that of the rules.
 */
const ConversionBuilder = late(() => import('./families/conversation/ConversionBuilder.vue'))
const Dictation = late(() => import('./families/typing/Dictation.vue'))
const Word = late(() => import('./families/word-study/Word.vue'))
const Words_wave = late(() => import('./families/word-study/Words_wave.vue'))
const Thesaurus = late(() => import('./families/typing/Thesaurus.vue'))
/**
 * The general FIB line takes gaps whose subtype is missing or is neither GAP_SUBTYPES.select nor
 * GAP_SUBTYPES.drag. Moved above the other two FIB lines it would win for each FIB asset, and they
 * would never be reached.
 */
const FibTypo = late(() => import('./families/gaps/FibTypo.vue'))
/**
 * Shares the rules offeredWords with FibDD, so a change to those rules reaches both views; only
 * the asset's subtype decides which one is shown.
 */
const FibSelect = late(() => import('./families/gaps/FibSelect.vue'))
const FibDD = late(() => import('./families/gaps/FibDD.vue'))
const Insertelement = late(() => import('./families/words/Insertelement.vue'))
const JumbleWord = late(() => import('./families/ordering/JumbleWord.vue'))
/**
 * RTS outside a preview: with isPreview false the line marked onlyInPreview fails, and the search
 * goes on to this one.
 */
const Rearrangevertical = late(() => import('./families/ordering/Rearrangevertical.vue'))
/**
 * RTS in a preview. With isPreview true both RTS lines fit, and this one wins only because it
 * stands first. The two views also differ in their rules, sentenceChips here and sentenceList
 * there.
 */
const Rearrangethesentence = late(() => import('./families/ordering/Rearrangethesentence.vue'))
const Matchthefollowing = late(() => import('./families/matching/Matchthefollowing.vue'))
const ObjectPair = late(() => import('./families/matching/ObjectPair.vue'))
/**
 * Taken for SB when isOn accepts the asset's break_by_word flag.
 */
const SyllableBreakup = late(() => import('./families/syllables/SyllableBreakup.vue'))
/**
 * Taken for each SB that the flag line lets through, so that line has to stay above this one.
 */
const SyllableBreakupByItem = late(() => import('./families/syllables/SyllableBreakupByItem.vue'))
const SentenceFormation = late(() => import('./families/sentences/SentenceFormation.vue'))
const SentenceFormationImage = late(() => import('./families/sentences/SentenceFormationImage.vue'))
const SentenceFormationAudio = late(() => import('./families/sentences/game/SentenceFormationAudio.vue'))
const Wordgroup = late(() => import('./families/sentences/Wordgroup.vue'))
const AudioVideoPair = late(() => import('./families/pairs/AudioVideoPair.vue'))
const lxBook = late(() => import('./families/book/lxBook.vue'))
const Notebox = late(() => import('./families/note-box/Notebox.vue'))
const lxReadAlong = late(() => import('./families/read-along/lxReadAlong.vue'))
const ContextInfo = late(() => import('./families/recording/ContextInfo.vue'))
const Recording = late(() => import('./families/recording/Recording.vue'))
/**
 * Its answer is one string such as "cat|2_3": the rules read what follows the last bar as the cell
 * and what precedes it as the writing.
 */
const Boardgame = late(() => import('./families/board-game/Boardgame.vue'))
/**
 * INTERACT has no general line. One subtype leads here and another to SvgPaint; with a different
 * or missing subtype exerciseTypeOf returns undefined, so a further kind of INTERACT needs a line
 * of its own.
 */
const SvgDraw = late(() => import('./families/drawings/SvgDraw.vue'))
const SvgPaint = late(() => import('./families/drawings/SvgPaint.vue'))
const CanvasPresentation = late(() => import('./families/films/CanvasPresentation.vue'))
const lxMediaAsset = late(() => import('./families/films/lxMediaAsset.vue'))
const Bingo = late(() => import('./families/word-games/bingo/Bingo.vue'))
const WordSpell = late(() => import('./families/word-games/WordSpell.vue'))

/** Most homework is made of these. */
export const fetchCommonest = () => fetchCode([Multiple, TrueFalse, FibTypo, FibSelect, FibDD, Matchthefollowing])

/** Every exercise that can be played; the first line that fits an asset counts. */
export const exerciseTypes: ExerciseType[] = [
  { code: 'MC', rules: multiple, component: Multiple },
  { code: 'COMP', subtype: '25995fff-7016-4b0d-9a82-75d8e39ae662', rules: comprehensionChoice, component: Multiple },
  { code: 'TF', rules: trueFalse, component: TrueFalse },
  { code: 'COMP', rules: trueFalse, component: TrueFalse },
  { code: 'TFS', rules: trueFalseSelect, component: TrueFalseSelect },
  { code: 'OO', rules: selectWord, component: SelectWord },
  { code: 'CB', rules: conversationBuilder, component: ConversionBuilder },
  { code: 'DIC', rules: dictation, component: Dictation },
  { code: 'WORD', rules: wordCards, component: Word },
  { code: 'WW', rules: wordsWave, component: Words_wave },
  { code: 'THESAURUS', rules: thesaurus, component: Thesaurus },
  { code: 'FIB', subtype: GAP_SUBTYPES.select, rules: offeredWords, component: FibSelect },
  { code: 'FIB', subtype: GAP_SUBTYPES.drag, rules: offeredWords, component: FibDD },
  { code: 'FIB', rules: fibTypo, component: FibTypo },
  { code: 'IE', rules: insertElement, component: Insertelement },
  { code: 'JW', rules: jumbleWord, component: JumbleWord },
  { code: 'RTS', onlyInPreview: true, rules: sentenceChips, component: Rearrangethesentence },
  { code: 'RTS', rules: sentenceList, component: Rearrangevertical },
  { code: 'MATCH', rules: match, component: Matchthefollowing },
  { code: 'OP', rules: objectPair, component: ObjectPair },
  { code: 'SB', onlyWith: 'break_by_word', rules: breaksByWord, component: SyllableBreakup },
  { code: 'SB', rules: breaksByItem, component: SyllableBreakupByItem },
  { code: 'SF', rules: sentenceFormation, component: SentenceFormation },
  { code: 'SFI', rules: showcase, component: SentenceFormationImage },
  { code: 'SFA', rules: sentenceGame, component: SentenceFormationAudio },
  { code: 'WORDGROUP', rules: wordGroup, component: Wordgroup },
  { code: 'AVP', rules: audioVideoPair, component: AudioVideoPair },
  { code: 'BOOK', rules: book, component: lxBook },
  { code: 'NB', rules: noteBox, component: Notebox },
  { code: 'RA', rules: readAlong, component: lxReadAlong },
  { code: 'CI', rules: contextInfo, component: ContextInfo },
  { code: 'REC', rules: recording, component: Recording },
  { code: 'MEDIA', rules: mediaAsset, component: lxMediaAsset },
  { code: 'CP', rules: canvasPresentation, component: CanvasPresentation },
  { code: 'BG', rules: boardGame, component: Boardgame },
  { code: 'INTERACT', subtype: '2c72b2ab-a0a4-447e-951c-b6f30e1b474a', rules: svgDraw, component: SvgDraw },
  { code: 'INTERACT', subtype: '64c82dec-76b6-4aa1-83eb-4413fbd41b90', rules: svgPaint, component: SvgPaint },
  { code: 'BINGO', rules: bingo, component: Bingo },
  { code: 'WS', rules: wordSpell, component: WordSpell },
]

/** Undefined for an asset that is no exercise of this application. */
export const exerciseTypeOf = (info: AssetInfo, isPreview = false) => typeIn(exerciseTypes, info, isPreview)
