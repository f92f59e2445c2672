/*
 * Feeds pure tones through keepFewerSamples at several microphone rates. Tones that the kept rate
 * can hold must come out as loud as they went in, and higher ones must all but vanish.
 */
import { expect, test } from 'vitest'
import { keepFewerSamples } from './fewer-samples'

/** The loudness of each tone in a recording of one, against that of the tone itself. */
function loudness(samples: Int16Array, sampleRate: number, tone: number): number {
  // Measured against both a cosine and a sine, so that a delay in the tone does not change the
  // result.
  const [across, along] = [Math.cos, Math.sin].map((wave) =>
    samples.reduce((sum, sample, place) => sum + sample * wave((2 * Math.PI * tone * place) / sampleRate), 0),
  )
  return (2 * Math.hypot(across ?? 0, along ?? 0)) / samples.length / 10_000
}

// 96,000 / 22,050 rounds down to 4, which keeps 24,000; 16,000 gives 0, raised to 1, and passes
// unchanged.
test.each([
  { microphone: 48_000, kept: 24_000 },
  { microphone: 44_100, kept: 22_050 },
  { microphone: 96_000, kept: 24_000 },
  { microphone: 16_000, kept: 16_000 },
])(
  'of $microphone samples $kept are kept, which hold speech and no tone that was not there',
  ({ microphone, kept }) => {
    for (const tone of [300, 6_000, 15_000].filter((tone) => tone < microphone / 2)) {
      // Made anew for each tone, since it carries the end of one chunk into the next.
      const { sampleRate, fewer } = keepFewerSamples(microphone)
      expect(sampleRate).toBe(kept)
      // As the microphone hands them over, a twentieth of a second at a time.
      const chunks = Array.from({ length: 20 }, (_, chunk) =>
        fewer(
          Int16Array.from({ length: microphone / 20 }, (_, place) => {
            // Time runs on across chunks, so a fault at their seams would show as a break in the
            // wave.
            const time = (chunk * Math.floor(microphone / 20) + place) / microphone
            return 10_000 * Math.sin(2 * Math.PI * tone * time)
          }),
        ),
      )
      // The first chunks go, because the mean starts out over silence.
      const samples = Int16Array.from(chunks.slice(2).flatMap((chunk) => [...chunk]))
      // At 24,000 kept samples the limit is 12,000 Hz: a tone of 15,000 let through would return
      // as one of 9,000.
      if (tone < kept / 2) expect(loudness(samples, kept, tone), `${tone} Hz`).toBeCloseTo(1, 1)
      else expect(Math.max(...samples.map(Math.abs)), `${tone} Hz`).toBeLessThan(20)
    }
  },
)
