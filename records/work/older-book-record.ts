/** A book has been read anew, and its recordings replace those of this attempt: it says so and waits for no teacher. */
export const ONLY_LAST_RECORDING = '(Only last recording available)'
