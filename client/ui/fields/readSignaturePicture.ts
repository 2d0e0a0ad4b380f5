export const SIGNATURE_WIDTH = 560
export const SIGNATURE_HEIGHT = 180

/** A picture as a `data:` address. It travels with its record, so that a photo is made as small as a drawn signature. */
export async function readSignaturePicture(file: File) {
  const picture = await createImageBitmap(file)
  const scale = Math.min(1, SIGNATURE_WIDTH / picture.width, SIGNATURE_HEIGHT / picture.height)
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(picture.width * scale))
  canvas.height = Math.max(1, Math.round(picture.height * scale))
  canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  return canvas.toDataURL('image/png')
}
