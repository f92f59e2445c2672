/** Runs in the browser's audio thread: hands the microphone's samples on, a twentieth of a second at a time. */
class SoundCollector extends AudioWorkletProcessor {
  samples = new Float32Array(Math.round(sampleRate / 20))
  filled = 0

  process([[channel] = []]) {
    for (const sample of channel ?? []) {
      this.samples[this.filled++] = sample
      if (this.filled === this.samples.length) {
        this.port.postMessage(this.samples)
        this.filled = 0
      }
    }
    return true
  }
}

registerProcessor('sound-collector', SoundCollector)
