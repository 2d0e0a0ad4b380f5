/*
 * Turns picture files into canvases of limited size, and canvases into pixels or JPEG files.
 * Photographs on their way in and stored pages to be rendered both pass through `loadImageCanvas`.
 */
import { readPicture } from '#client/account/shared/readPicture.ts'

export const MOST_PIXELS = 3200

/** An empty sheet of this size. */
export function drawCanvas(width: number, height: number) {
  const canvas = document.createElement('canvas')
  // A very narrow picture could round to 0, and a canvas without width has no pixels to read.
  canvas.width = Math.max(1, Math.round(width))
  canvas.height = Math.max(1, Math.round(height))
  return canvas
}

/** Draws a picture as large as it is, or so that neither side is longer than `maxEdge`. */
export function drawReduced(picture: CanvasImageSource, width: number, height: number, maxEdge: number) {
  // 4000 by 3000 with a `maxEdge` of 3200 gives 0.8, so 3200 by 2400. Smaller pictures are not
  // enlarged.
  const scale = Math.min(1, maxEdge / Math.max(width, height))
  const canvas = drawCanvas(width * scale, height * scale)
  const pen = canvas.getContext('2d', { willReadFrequently: true })!
  pen.fillStyle = '#fff' // where the picture is transparent
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return canvas
}

export async function loadImageCanvas(file: File, maxEdge = MOST_PIXELS) {
  const { image, url } = await readPicture(file)
  try {
    return drawReduced(image, image.naturalWidth, image.naturalHeight, maxEdge)
  } finally {
    URL.revokeObjectURL(url)
  }
}

export const readPixels = (canvas: HTMLCanvasElement) =>
  canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height)

export const toJpeg = (canvas: HTMLCanvasElement, quality: number) =>
  new Promise<Blob>((resolve, reject) =>
    canvas.toBlob(jpeg => (jpeg ? resolve(jpeg) : reject(new Error('IMAGE_EXPORT_FAILED'))), 'image/jpeg', quality),
  )
