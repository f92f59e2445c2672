import type { Asset } from '@records/content/asset'
import type { AttemptLog } from '@records/work/user-log'
import type { RouteLocationRaw } from 'vue-router'
import { openScreen } from '@/store/screens'

/** Shows a past attempt in the player, locked. What the teacher said is shown once it is final. */
export function openReview({ outcome }: AttemptLog, asset: Asset, backdata: RouteLocationRaw): Promise<void> {
  const { userAnswer, isEvaluated, comments, teacherEval, teacherRec } = outcome
  const { asset_uid, asset_name, content } = asset
  return openScreen('ex-content-page', {
    replace: true,
    with: {
      ExList: [{ asset_uid, asset_name, content }],
      pagefrom: 'Report',
      userAnswer,
      teacherEval: isEvaluated === 'complete' ? { comments, teacherEval, teacherRec } : {},
      backdata,
    },
  })
}
