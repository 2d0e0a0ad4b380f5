import { createRequire } from 'node:module'
import { Worker } from 'node:worker_threads'

/** Larger than any photograph should take, also on a slow machine. */
const MOST_MS = 60_000

const require = createRequire(import.meta.url)
const library = require.resolve('heic-convert')

/** Runs in a thread of its own: a photograph takes seconds, in which the server would answer nobody. */
const program = `
  const { parentPort, workerData } = require('node:worker_threads')
  const { library, picture } = workerData
  require(library)({ buffer: picture, format: 'JPEG', quality: 0.9 }).then(jpeg => parentPort.postMessage(jpeg))
`

let last: Promise<unknown> = Promise.resolve()

/** Makes a JPEG of a HEIC picture. One after the other, since each takes hundreds of megabytes for a moment. */
export function preparePicture(picture: Buffer): Promise<Buffer> {
  const prepared = last.then(() => convert(picture))
  last = prepared.catch(() => {})
  return prepared
}

function convert(picture: Buffer) {
  const worker = new Worker(program, { eval: true, workerData: { library, picture }, stdout: true, stderr: true })
  return new Promise<Buffer>((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('The picture takes too long')), MOST_MS)
    worker.once('message', (jpeg: Uint8Array) => resolve(Buffer.from(jpeg)))
    worker.once('error', reject)
    worker.once('exit', () => {
      clearTimeout(timer)
      reject(new Error('The picture can not be read'))
    })
  }).finally(() => worker.terminate())
}
