/** Larger than a conversation shows it on any screen. */
const MOST_PIXELS = 2560
const SMALL_BYTES = 400_000

/** A photograph as it is good enough to be looked at, without the place where it was taken. Others stay as they are. */
export async function reducePicture(file: File) {
  if (file.type !== 'image/jpeg' || file.size <= SMALL_BYTES) return file
  const picture = await createImageBitmap(file)
  const scale = Math.min(1, MOST_PIXELS / Math.max(picture.width, picture.height))
  const canvas = new OffscreenCanvas(Math.round(picture.width * scale), Math.round(picture.height * scale))
  canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  const reduced = await canvas.convertToBlob({ type: file.type, quality: 0.85 })
  return reduced.size < file.size ? new File([reduced], file.name, file) : file
}
