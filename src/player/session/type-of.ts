import type { AssetContent } from '@records/content/asset-content'
import { fetchCode } from '@/components/screen/late'
import { typeIn } from '@/exercises/contract/exercise-type'
import { exerciseTypes } from '@/exercises/exercise-types'
import { pageTypes } from '@/ilt/page-types'

/** Undefined for an asset that this application does not know how to play. */
export const typeOf = ({ content }: AssetContent, isPreview = false) =>
  typeIn([...exerciseTypes, ...pageTypes], content.info, isPreview)

/** Brings the code of these exercises before they are shown, so that they can be played without the server. */
export const fetchCodeOf = (exercises: AssetContent[]): Promise<void> =>
  fetchCode(exercises.flatMap((exercise) => typeOf(exercise)?.component ?? []))
