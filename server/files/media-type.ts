/** First bytes of the files that may be sent: type, offset, bytes. */
const signatures: [type: string, offset: number, bytes: string][] = [
  ['image/gif', 0, 'GIF8'],
  ['image/png', 0, '\x89PNG'],
  ['image/jpeg', 0, '\xff\xd8\xff'],
  ['audio/mpeg', 0, 'ID3'],
  ['audio/mpeg', 0, '\xff\xfb'],
  ['audio/mpeg', 0, '\xff\xf3'],
  ['audio/mpeg', 0, '\xff\xf2'],
  ['application/ogg', 0, 'OggS'],
  ['video/webm', 0, '\x1a\x45\xdf\xa3'],
  ['video/mp4', 4, 'ftyp'],
  ['audio/wav', 8, 'WAVE'],
]

/** What a file is by its content; its name and what the sender calls it don't count. */
export function mediaType(file: Buffer) {
  return signatures.find(([, offset, bytes]) => file.toString('latin1', offset, offset + bytes.length) === bytes)?.[0]
}

/** A recording as the exercises make them and every browser plays: 16-bit PCM, one or two channels. */
export function isRecording(file: Buffer) {
  if (file.toString('latin1', 0, 4) !== 'RIFF' || file.toString('latin1', 8, 12) !== 'WAVE') return false
  for (let chunk = 12; chunk + 24 <= file.length; chunk += 8 + file.readUInt32LE(chunk + 4)) {
    if (file.toString('latin1', chunk, chunk + 4) !== 'fmt ') continue
    const [format, channels, bits] = [8, 10, 22].map((offset) => file.readUInt16LE(chunk + offset))
    return format === 1 && (channels === 1 || channels === 2) && bits === 16
  }
  return false
}
