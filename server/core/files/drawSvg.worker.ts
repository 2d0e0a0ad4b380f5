import { inWorker } from '#server/core/jobs/inWorker.ts'

/** Makes a PNG of an SVG. A small one can describe more than anybody could ever draw. */
export const drawSvg = inWorker(
  'drawSvg',
  async (drawing: Buffer) => {
    const { default: sharp } = await import('sharp')
    return sharp(drawing, { limitInputPixels: 50_000_000 }).png().toBuffer()
  },
  { seconds: 5, megabytes: 700, atOnce: 2 },
)
