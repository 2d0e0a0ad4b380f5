import { defineCopy } from '#client/core/text/defineCopy.ts'

export const PROFILE_PICTURE_MAX_MB = 10
const MAX_BYTES = PROFILE_PICTURE_MAX_MB * 1024 * 1024

const { textIn } = defineCopy({
  'A profile picture is required.': ['عکس پروفایل لازم است.', 'Profil fotoğrafı gerekli.'],
  'Could not read the profile picture dimensions.': [
    'اندازهٔ عکس پروفایل خوانده نشد.',
    'Profil fotoğrafının boyutları okunamadı.',
  ],
  'Could not prepare the profile picture.': ['عکس پروفایل آماده نشد.', 'Profil fotoğrafı hazırlanamadı.'],
  'Could not prepare the cropped profile picture.': [
    'عکس پروفایلِ بریده‌شده آماده نشد.',
    'Kırpılan profil fotoğrafı hazırlanamadı.',
  ],
})

/** Which square of a picture people want to see. */
export interface CropChoice {
  /** From 1, the largest square there is, to 4. */
  zoom: number
  /** Where the square lies in the room that it has, in percent. */
  positionX: number
  positionY: number
}

export const wholePicture: CropChoice = { zoom: 1, positionX: 50, positionY: 50 }

const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)
export const clampPosition = (position: number) => clamp(position, 0, 100)

/** The square in the picture's own pixels. */
export function cropSquare(width: number, height: number, { zoom, positionX, positionY }: CropChoice) {
  const [w, h] = [Math.max(width, 1), Math.max(height, 1)]
  const side = Math.max(1, Math.min(w, h) / clamp(zoom, 1, 4))
  const left = Math.max(w - side, 0) * (clampPosition(positionX) / 100)
  const top = Math.max(h - side, 0) * (clampPosition(positionY) / 100)
  return { side, left, top }
}

/** What is wrong with a file as a profile picture. One without a type is given a chance. */
export function validateProfilePicture(file: File | null | undefined) {
  const type = file?.type.trim().toLowerCase()
  if (type && !type.startsWith('image/')) return 'invalid_type'
  return file && file.size > MAX_BYTES ? 'too_large' : null
}

interface Cropping extends Partial<CropChoice> {
  file: File
  /** The file as the browser has read it. */
  image: HTMLImageElement
  /** How many pixels the square has at most on each side. */
  outputSize?: number
}

/** Makes a small square JPEG of a picture. */
export async function cropProfilePicture({ file, image, outputSize = 512, ...choice }: Cropping): Promise<File> {
  const t = textIn()
  if (!file || !image) throw new Error(t('A profile picture is required.'))
  const width = image.naturalWidth || image.width
  const height = image.naturalHeight || image.height
  if (!width || !height) throw new Error(t('Could not read the profile picture dimensions.'))

  const { side, left, top } = cropSquare(width, height, { ...wholePicture, ...choice })
  const size = Math.max(1, Math.floor(Math.min(side, outputSize)))
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = size
  const context = canvas.getContext('2d', { alpha: false })
  if (!context) throw new Error(t('Could not prepare the profile picture.'))
  context.fillStyle = '#ffffff'
  context.fillRect(0, 0, size, size)
  context.imageSmoothingQuality = 'high'
  context.drawImage(image, left, top, side, side, 0, 0, size, size)

  const encode = (quality: number) => new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', quality))
  let quality = 0.92
  let picture = await encode(quality)
  while (picture && picture.size > MAX_BYTES && quality > 0.5) picture = await encode((quality -= 0.08))
  if (!picture) throw new Error(t('Could not prepare the cropped profile picture.'))
  const name = file.name.replace(/\.[^.]*$/, '') || 'profile-picture'
  return new File([picture], `${name}-profile.jpg`, { type: 'image/jpeg', lastModified: Date.now() })
}
