import { drawSvg } from '#server/core/files/drawSvg.worker.ts'
import { typeOf } from '#server/core/files/fileType.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'

async function load() {
  const { default: sharp } = await import('sharp')
  sharp.cache(false) // each picture is read once, so its memory is better given back
  // One SVG could keep for ever one of the few threads that Node has for all that it does beside.
  sharp.block({ operation: ['VipsForeignLoadSvg'] })
  return sharp
}

/**
 * To draw one takes one of the few threads that Node has for all that it does beside: so these wait for each other, wherever they come from.
 * Whoever has many drawn waits for these alone.
 */
export const drawInLine = fewOfEach(2, 1)

/** In points. To draw an AVIF takes ten times as long as any other picture: this many, as phones have, take one to two seconds. */
const MOST_OF_AVIF = 13_000_000

/**
 * Whether some part of an AVIF is larger than that, of which it may show only a corner, or parts are laid over each other: a small file could
 * keep a thread for minutes. Those that it only seems to hold, once in thousands of pictures, don't matter.
 */
function holdsMore(bytes: Buffer) {
  if (bytes.includes('iovl')) return true
  for (let at = bytes.indexOf('ispe'); at >= 0 && at + 16 <= bytes.length; at = bytes.indexOf('ispe', at + 4))
    if (bytes.readUInt32BE(at + 8) * bytes.readUInt32BE(at + 12) > MOST_OF_AVIF) return true
  return false
}

/** Opens a picture that a stranger may have made, for this person. `most` is how many points it can have. Fails for an AVIF that takes long. */
export async function openPicture(person: string, bytes: Buffer, most: number) {
  const isDrawing = typeOf(bytes.subarray(0, 4096)) === 'image/svg+xml'
  const sharp = await load()
  const isAvif = bytes.toString('latin1', 4, 8) === 'ftyp' // also one that calls itself something else
  if (isAvif && holdsMore(bytes)) throw new Error('It would take too long to draw this AVIF.')
  const limitInputPixels = isAvif ? Math.min(most, MOST_OF_AVIF) : most
  return sharp(isDrawing ? await drawSvg(person, bytes) : bytes, { limitInputPixels })
}

/** How many points it has, however many these are. */
export async function countPoints(bytes: Buffer) {
  const sharp = await load()
  const { width, height } = await sharp(bytes, { limitInputPixels: false }).metadata()
  return width * height
}
