/** Runs in the browser's audio thread: hands the microphone's sound on in 16 bits, a twentieth of a second at a time. */
class SoundCollector extends AudioWorkletProcessor {
  samples = new Int16Array(Math.round(sampleRate / 20))
  filled = 0

  process([[channel] = []]) {
    for (const sample of channel ?? []) {
      this.samples[this.filled++] = Math.max(-1, Math.min(1, sample)) * 0x7fff
      if (this.filled === this.samples.length) {
        this.port.postMessage(this.samples)
        this.filled = 0
      }
    }
    return true
  }
}

registerProcessor('sound-collector', SoundCollector)
