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

const loaders = new Map<Component, () => Promise<unknown>>()

/** A component whose code comes when it is first shown, however often that has to be tried. */
function fetched(load: () => Promise<{ default: Component }>): Component {
  const component = defineAsyncComponent({ loader: load, onError: (_error, retry) => setTimeout(retry, 3_000) })
  loaders.set(component, load)
  return component
}

const Multiple = fetched(() => import('./choice/Multiple.vue'))
const TrueFalse = fetched(() => import('./choice/TrueFalse.vue'))
const TrueFalseSelect = fetched(() => import('./choice/TrueFalseSelect.vue'))
const SelectWord = fetched(() => import('./choice/SelectWord.vue'))
const ConversionBuilder = fetched(() => import('./conversation/ConversionBuilder.vue'))
const Dictation = fetched(() => import('./typing/Dictation.vue'))
const Thesaurus = fetched(() => import('./typing/Thesaurus.vue'))
const FibTypo = fetched(() => import('./gaps/FibTypo.vue'))
const FibSelect = fetched(() => import('./gaps/FibSelect.vue'))
const FibDD = fetched(() => import('./gaps/FibDD.vue'))
const Insertelement = fetched(() => import('./words/Insertelement.vue'))
const JumbleWord = fetched(() => import('./ordering/JumbleWord.vue'))
const AudioVideoPair = fetched(() => import('./pairs/AudioVideoPair.vue'))
const ContextInfo = fetched(() => import('./recording/ContextInfo.vue'))
const Recording = fetched(() => import('./recording/Recording.vue'))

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

/** Brings the code of all these exercises, so that a learner can go on when the server cannot be reached. */
export async function fetchExercises(infos: AssetInfo[]): Promise<void> {
  const components = new Set(infos.map((info) => exerciseTypeOf(info)?.component))
  await Promise.allSettled([...components].map((component) => component && loaders.get(component)?.()))
}
