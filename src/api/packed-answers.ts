import { type PackedAnswer, READS_PACKED } from '@records/packed-answer'

/** Safari has it from 16.4 on. To others everything comes as it is. */
const { DecompressionStream: Unpacking } = globalThis as {
  DecompressionStream?: new (format: 'gzip') => ReadableWritablePair<Uint8Array, Uint8Array>
}

/** Said when the page connects. */
export const whatIsRead = Unpacking ? READS_PACKED : {}

/** The answer itself, where it has travelled compressed. */
export async function unpacked<Answer>(answer: Answer): Promise<Answer> {
  const { gzip } = (answer ?? {}) as Partial<PackedAnswer>
  if (!Unpacking || !(gzip instanceof ArrayBuffer)) return answer
  return (await new Response(new Blob([gzip]).stream().pipeThrough(new Unpacking('gzip'))).json()) as Answer
}
