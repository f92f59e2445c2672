/**
 * Bytes. The server cuts the line of whoever sends more at once: files travel in parts. The worst message of this size
 * keeps nobody waiting for a second; the largest that a screen has to send, the log of 5,000 leavers, has 1.3 MB.
 */
export const LARGEST_MESSAGE = 2 * 1024 * 1024

export const TOO_LARGE = 'This is more than the server takes at once'
