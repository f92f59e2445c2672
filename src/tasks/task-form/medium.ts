import type { TaskMediaItem } from '@records/work/task'
import { MEDIA_TASK_MEGABYTES } from '@records/work/largest-files'
import type { Fault } from '../task-forms'

/** A picture, a sound or a film of the teacher's own, as the form holds it. */
export interface Medium extends Pick<TaskMediaItem, 'instruction' | 'mediaType'> {
  file: File | null
  minutes: string
}

export const newMedium = (): Medium => ({ instruction: '', mediaType: 'image', file: null, minutes: '' })

export const EXTENSIONS: Record<Medium['mediaType'], string> = {
  image: '.gif,.jpg,.jpeg,.png',
  audio: '.ogg,.mp3',
  video: '.ogv,.mp4,.webm',
}

export function faultOfMedium({ instruction, file }: Medium): Fault | undefined {
  // An emptied editor leaves a line break behind.
  if (!instruction.replace(/<(?!img)[^>]*>|&nbsp;/g, '').trim()) return ['instruction', 'Please insert Instruction.']
  if (!file) return ['file', 'Please select any file.']
  // The server says the same, but only after minutes of sending.
  if (file.size > MEDIA_TASK_MEGABYTES * 1024 * 1024)
    return ['file', `A file may have up to ${MEDIA_TASK_MEGABYTES} MB`]
  return undefined
}
