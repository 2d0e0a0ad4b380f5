/** A logo comes along with every reading of the spaces, and is never shown larger than this. */
const SIZE = 128

/** Makes a small picture of a file, as an address that holds all of it. */
export async function readLogo(file: File) {
  const url = URL.createObjectURL(file)
  try {
    const image = new Image()
    image.src = url
    await image.decode()
    const [width, height] = [image.naturalWidth || SIZE, image.naturalHeight || SIZE]
    const scale = Math.min(1, SIZE / Math.max(width, height))
    const canvas = document.createElement('canvas')
    canvas.width = Math.max(1, Math.round(width * scale))
    canvas.height = Math.max(1, Math.round(height * scale))
    canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height)
    return canvas.toDataURL('image/png')
  } finally {
    URL.revokeObjectURL(url)
  }
}
