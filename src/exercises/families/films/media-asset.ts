import type { AssetContent } from '@records/content/asset-content'
import { nothingToSubmit, type ExerciseRules } from '@/exercises/contract/contract'
import type { Controls } from './film'

export interface StoredTrack {
  track?: { kind?: string; label?: string; lang?: string; mode?: TextTrackMode }
  cues?: { start?: string; end?: string; text?: string }[]
}

interface Preference {
  controls?: { show_control_bar?: boolean; control_bar?: Controls }
  tracks?: StoredTrack[]
  poster?: string
}

export const preferenceOf = (item: AssetContent): Preference => item.content.epage.preference ?? {}

/** The media of the instruction are all there is: a picture, a sound or a film that may stop at cues, a text. */
export const mediaAsset: ExerciseRules = { ...nothingToSubmit, isPresentation: true, layout: 'media' }
