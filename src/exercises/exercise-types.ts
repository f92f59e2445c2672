import type { AssetInfo } from '@records/asset-content'
import { defineAsyncComponent, type Component } from 'vue'
import { comprehensionChoice, multiple } from './choice/multiple'
import { selectWord } from './choice/select-word'
import { trueFalse } from './choice/true-false'
import { trueFalseSelect } from './choice/true-false-select'
import type { ExerciseRules } from './contract'
import { conversationBuilder } from './conversation/conversation-builder'
import { fibTypo } from './gaps/fib-typo'
import { offeredWords } from './gaps/offered-words'
import { jumbleWord } from './ordering/jumble-word'
import { dictation } from './typing/dictation'
import { thesaurus } from './typing/thesaurus'
import { insertElement } from './words/insert-element'
import { audioVideoPair } from './pairs/audio-video-pair'
import { contextInfo } from './recording/context-info'
import { recording } from './recording/recording'

interface ExerciseType {
  /** The asset's type code; with a subtype only that variant, without one all that are left. */
  code: string
  subtype?: string
  rules: ExerciseRules
  component: Component
}

const Multiple = defineAsyncComponent(() => import('./choice/Multiple.vue'))
const TrueFalse = defineAsyncComponent(() => import('./choice/TrueFalse.vue'))
const TrueFalseSelect = defineAsyncComponent(() => import('./choice/TrueFalseSelect.vue'))
const SelectWord = defineAsyncComponent(() => import('./choice/SelectWord.vue'))
const ConversionBuilder = defineAsyncComponent(() => import('./conversation/ConversionBuilder.vue'))
const Dictation = defineAsyncComponent(() => import('./typing/Dictation.vue'))
const Thesaurus = defineAsyncComponent(() => import('./typing/Thesaurus.vue'))
const FibTypo = defineAsyncComponent(() => import('./gaps/FibTypo.vue'))
const FibSelect = defineAsyncComponent(() => import('./gaps/FibSelect.vue'))
const FibDD = defineAsyncComponent(() => import('./gaps/FibDD.vue'))
const Insertelement = defineAsyncComponent(() => import('./words/Insertelement.vue'))
const JumbleWord = defineAsyncComponent(() => import('./ordering/JumbleWord.vue'))
const AudioVideoPair = defineAsyncComponent(() => import('./pairs/AudioVideoPair.vue'))
const ContextInfo = defineAsyncComponent(() => import('./recording/ContextInfo.vue'))
const Recording = defineAsyncComponent(() => import('./recording/Recording.vue'))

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
  { code: 'THESAURUS', rules: thesaurus, component: Thesaurus },
  { code: 'FIB', subtype: '26c427b4-dbd2-4041-afe2-19b7c448b4bf', rules: offeredWords, component: FibSelect },
  { code: 'FIB', subtype: 'c33b4b2d-629e-49c8-893d-71a137b348f3', rules: offeredWords, component: FibDD },
  { code: 'FIB', rules: fibTypo, component: FibTypo },
  { code: 'IE', rules: insertElement, component: Insertelement },
  { code: 'JW', rules: jumbleWord, component: JumbleWord },
  { code: 'AVP', rules: audioVideoPair, component: AudioVideoPair },
  { code: 'CI', rules: contextInfo, component: ContextInfo },
  { code: 'REC', rules: recording, component: Recording },
]

/** Undefined for an asset that this application does not know how to play. */
export function exerciseTypeOf(info: AssetInfo): ExerciseType | undefined {
  return exerciseTypes.find(
    ({ code, subtype }) => code === info.asset_type_alias && (!subtype || subtype === info.asset_subtype),
  )
}
