import { readContent, type AssetContent } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import type { ExerciseToPlay } from '@/store/screen-parameters'

/** The exercises of a sitting, each an object of its own: what is answered here reaches no other screen and no twin. */
export function exerciseList(toPlay: ExerciseToPlay[], isReview = false): AssetContent[] {
  return toPlay.map(({ asset_uid, asset_name, content }, index) => {
    const exercise = readContent(typeof content === 'string' ? content : JSON.stringify(content)) ?? unreadable()
    const { info, epage } = exercise.content
    info.id = index
    Object.assign(epage.options, {
      user_answer: [],
      showanswervalue: isReview,
      disableoptions: isReview,
      exeattempt: false,
      correct: false,
    })
    return { ...exercise, assetId: idsOf(asset_uid).assetId, assetName: asset_name }
  })
}

/** The two ids in "asset|||task"; an asset played without a task has the task "". */
export function idsOf(assetUid: string): { assetId: string; taskID: string } {
  const [assetId = '', taskID = ''] = assetUid.split('|||')
  return { assetId, taskID }
}

/** An exercise that cannot be read is shown without a player, so that the others can still be played. */
const unreadable = (): AssetContent => ({ content: { info: { asset_type_alias: '' }, epage: { options: {} } } })

/** The exercise to which this one belongs, such as the text that its questions are about. */
export function parentOf({ content }: AssetContent, exercises: AssetContent[]): AssetContent | undefined {
  const { is_child, reference_assets } = content.epage.options
  const parent = isOn(is_child) ? reference_assets?.[0]?.value : undefined
  return parent === undefined ? undefined : exercises.find(({ assetId }) => assetId === parent)
}
