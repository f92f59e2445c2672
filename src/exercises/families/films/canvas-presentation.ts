import type { AssetContent } from '@records/content/asset-content'
import { nothingToSubmit, type ExerciseRules } from '@/exercises/contract/contract'
import { secondsIn, type Controls } from './film'

/** A part of the picture, and the second from which the film goes on when it is pressed. */
export interface Choice {
  id: string
  pause_time: number
}

export interface PausePoint {
  seconds: number
  /** Without a picture it is a plain stop. */
  svg?: string
  actions: Choice[]
}

interface Preference {
  canvas_video?: string
  poster?: string
  pauses?: { time?: string; svg?: string; actions?: Choice[] }[]
  controls?: { control_bar?: Controls }
}

export function presentationOf(item: AssetContent) {
  const { canvas_video, poster, pauses = [], controls }: Preference = item.content.epage.preference ?? {}
  const { time, play_pause_button, volume_button } = controls?.control_bar ?? { time: true, play_pause_button: true }
  const points: PausePoint[] = pauses
    .map(({ time: at, svg, actions = [] }) => ({ seconds: Math.floor(secondsIn(at)), svg, actions }))
    .filter(({ seconds }) => seconds >= 0)
  return { file: canvas_video, poster, points, controls: { time, play_pause_button, volume_button, skip: true } }
}

/** A film that stops at pictures, and goes on where the learner's choice leads. */
export const canvasPresentation: ExerciseRules = { ...nothingToSubmit, isPresentation: true }
