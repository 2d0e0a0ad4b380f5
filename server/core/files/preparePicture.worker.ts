import { createRequire } from 'node:module'
import { inWorker } from '#server/core/jobs/inWorker.ts'

const require = createRequire(import.meta.url)
type Convert = (picture: { buffer: Buffer; format: 'JPEG'; quality: number }) => Promise<Uint8Array>

/** Makes a JPEG of a HEIC picture. */
export const preparePicture = inWorker(
  'preparePicture',
  async (picture: Buffer) => {
    const convert = require('heic-convert') as Convert
    return Buffer.from(await convert({ buffer: picture, format: 'JPEG', quality: 0.9 }))
  },
  { seconds: 60, megabytes: 1500, atOnce: 1 }, // each takes hundreds of megabytes for a moment
)
