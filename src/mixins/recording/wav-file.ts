/** Speech as the school's server and everybody's browser take it: 16-bit PCM, one channel. */
export function wavFile(chunks: Int16Array[], sampleRate: number): Blob {
  const length = chunks.reduce((sum, chunk) => sum + chunk.length, 0)
  // The header takes 44 bytes, then come two for each sample: 16,000 samples make 32,044.
  const view = new DataView(new ArrayBuffer(44 + length * 2))
  const text = (offset: number, word: string) =>
    [...word].forEach((letter, i) => view.setUint8(offset + i, letter.charCodeAt(0)))

  text(0, 'RIFF')
  // What follows the first eight bytes: 36 of header and the samples.
  view.setUint32(4, 36 + length * 2, true)
  text(8, 'WAVEfmt ')
  view.setUint32(16, 16, true)
  view.setUint16(20, 1, true)
  view.setUint16(22, 1, true)
  view.setUint32(24, sampleRate, true)
  view.setUint32(28, sampleRate * 2, true)
  view.setUint16(32, 2, true)
  view.setUint16(34, 16, true)
  text(36, 'data')
  view.setUint32(40, length * 2, true)

  // A view on the same buffer, so filling it fills the file; its offset has to be even, as 44 is.
  const samples = new Int16Array(view.buffer, 44)
  let filled = 0
  for (const chunk of chunks) {
    samples.set(chunk, filled)
    filled += chunk.length
  }
  return new Blob([view], { type: 'audio/wav' })
}
