/** Lets a film fill the screen. Some phones have a way of their own, and only that. */
export function showFullScreen(video: (HTMLVideoElement & { webkitEnterFullscreen?(): void }) | null): void {
  if (!video?.requestFullscreen) return video?.webkitEnterFullscreen?.()
  video.requestFullscreen().catch((error) => console.warn('The film cannot fill the screen', error))
}
