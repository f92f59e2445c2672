export interface Speech {
  /** `slt` is a woman's voice, `rms` a man's. */
  voice?: 'slt' | 'rms'
  /** What is said, where the text beside the recording's name is not it. */
  text?: string
}

/** Recordings that need more than the text beside their name, said by `slt`. */
export const speech: Record<string, Speech> = {
  'how-much-is-this-notebook.mp3': { voice: 'rms' },
  'may-i-have-a-bag.mp3': { voice: 'rms' },
}
