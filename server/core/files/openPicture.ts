import { drawSvg } from '#server/core/files/drawSvg.worker.ts'
import { typeOf } from '#server/core/files/fileType.ts'
import { fewAtOnce } from '#server/core/jobs/fewAtOnce.ts'

async function load() {
  const { default: sharp } = await import('sharp')
  sharp.cache(false) // each picture is read once, so its memory is better given back
  // One SVG could keep a thread for ever, of which Node has four for all that it does beside.
  sharp.block({ operation: ['VipsForeignLoadSvg'] })
  return sharp
}

/** To draw one takes a thread, of which Node has four for all that it does beside: so these wait for each other, wherever they come from. */
export const drawInLine = fewAtOnce(2)

/** Opens a picture that a stranger may have made, for this person. `most` is how many points it can have. */
export async function openPicture(person: string, bytes: Buffer, most: number) {
  const isDrawing = typeOf(bytes.subarray(0, 4096)) === 'image/svg+xml'
  const sharp = await load()
  return sharp(isDrawing ? await drawSvg(person, bytes) : bytes, { limitInputPixels: most })
}
