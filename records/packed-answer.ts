/** An answer that travels compressed: the bytes are its JSON in gzip. */
export interface PackedAnswer {
  gzip: Uint8Array | ArrayBuffer
}

/** What a page says when it connects, if its browser can unpack. */
export const READS_PACKED = { reads: 'gzip' }
