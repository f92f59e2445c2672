/** Samples a second. They hold all that is heard of speech, also its "s" and "f". */
const ENOUGH = 22_050
/** Sounds that each kept sample is a mean of, for every sample that is left out. */
const REACH = 64

/**
 * A mean that lets the tones pass which the kept samples can hold, and no others: those would come back as tones that
 * nobody has made.
 */
function weightsFor(step: number): Float32Array {
  const length = REACH * step
  return Float32Array.from({ length }, (_, place) => {
    const distance = (place + 0.5 - length / 2) / step
    const turn = (2 * Math.PI * (place + 0.5)) / length
    const fade = 0.42 - 0.5 * Math.cos(turn) + 0.08 * Math.cos(2 * turn)
    return (fade * Math.sin(0.9 * Math.PI * distance)) / (Math.PI * distance * step)
  })
}

/** Keeps every second sample of most microphones, and every fourth of some: a recording is as much sooner with the teacher. */
export function keepFewerSamples(sampleRate: number) {
  const step = Math.max(1, Math.floor(sampleRate / ENOUGH))
  const weights = weightsFor(step)
  let heard = new Int16Array(weights.length - 1)

  function fewer(chunk: Int16Array): Int16Array {
    const samples = new Int16Array(heard.length + chunk.length)
    samples.set(heard)
    samples.set(chunk, heard.length)
    const kept = new Int16Array(Math.ceil((samples.length - weights.length + 1) / step))
    for (let place = 0; place < kept.length; place++) {
      let mean = 0
      for (let at = 0; at < weights.length; at++) mean += Number(weights[at]) * Number(samples[place * step + at])
      kept[place] = Math.max(-0x7fff, Math.min(0x7fff, mean))
    }
    heard = samples.slice(kept.length * step)
    return kept
  }

  return { sampleRate: sampleRate / step, fewer: step > 1 ? fewer : (chunk: Int16Array) => chunk }
}
