import type { AssetContent } from '@records/content/asset-content'
import { typeIn } from '@/exercises/contract/exercise-type'
import { exerciseTypes } from '@/exercises/exercise-types'
import { pageTypes } from '@/ilt/page-types'

/** Undefined for an asset that this application does not know how to play. */
export const typeOf = ({ content }: AssetContent, isPreview = false) =>
  typeIn([...exerciseTypes, ...pageTypes], content.info, isPreview)
