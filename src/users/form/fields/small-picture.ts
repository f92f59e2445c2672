/** Pixels of the longer side. No screen shows a person's picture larger. */
const LONGEST_SIDE = 256
const MOST_BYTES = 80 * 1024

/**
 * A photo in the size in which it is shown, turned as the camera held it. A file that is small already stays as it is, so
 * that a drawing keeps what is transparent and what moves; of a large one the first picture is left, on white. What the
 * browser cannot draw is for the server to refuse.
 */
export async function smallPicture(file: File): Promise<Blob> {
  if (file.size <= MOST_BYTES) return file
  const photo = new Image()
  photo.src = URL.createObjectURL(file)
  try {
    await photo.decode()
    return (await drawnSmall(photo)) ?? file
  } catch (error) {
    console.info('This picture is sent as it is', error)
    return file
  } finally {
    URL.revokeObjectURL(photo.src)
  }
}

function drawnSmall(photo: HTMLImageElement): Promise<Blob | null> {
  const { naturalWidth, naturalHeight } = photo
  const scale = Math.min(1, LONGEST_SIDE / Math.max(naturalWidth, naturalHeight))
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(naturalWidth * scale))
  canvas.height = Math.max(1, Math.round(naturalHeight * scale))
  const drawing = canvas.getContext('2d')
  if (!drawing) return Promise.resolve(null)
  drawing.fillStyle = 'white'
  drawing.fillRect(0, 0, canvas.width, canvas.height)
  drawing.imageSmoothingQuality = 'high'
  drawing.drawImage(photo, 0, 0, canvas.width, canvas.height)
  return new Promise((drawn) => canvas.toBlob(drawn, 'image/jpeg', 0.85))
}
