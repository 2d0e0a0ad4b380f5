import { createReadStream, readFileSync } from 'node:fs'
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'
import type { Plugin } from 'vite'

const READER = '/scanner-runtime/ocr-6.0.1/'
const VISION = '/scanner-runtime/opencv-4.12.0.wasm'

/** What the scanner loads while it works, by its address. `client/documents/scanner` says when. */
const files: Record<string, string> = {
  [`${READER}worker.min.js`]: 'node_modules/tesseract.js/dist/worker.min.js',
  [`${READER}tesseract-core-lstm.wasm.js`]: 'node_modules/tesseract.js-core/tesseract-core-lstm.wasm.js',
  [`${READER}tesseract-core-simd-lstm.wasm.js`]: 'node_modules/tesseract.js-core/tesseract-core-simd-lstm.wasm.js',
  [`${READER}eng.traineddata.gz`]: 'client/documents/scanner/models/eng.traineddata.gz',
  [`${READER}fas.traineddata.gz`]: 'client/documents/scanner/models/fas.traineddata.gz',
}

/** The program of OpenCV stands in its script as a text of ten million letters. */
function splitVision(script: string) {
  const name = 'wasmBinaryFile='
  const start = script.indexOf(`${name}"data:application/octet-stream;base64,`) + name.length
  const end = script.indexOf('"', start + 1) + 1
  const rest = ';if(!isDataURI(wasmBinaryFile)){wasmBinaryFile=locateFile(wasmBinaryFile)}'
  if (!script.startsWith(rest, end)) throw new Error('OpenCV keeps its program elsewhere now.')
  return {
    program: () => Buffer.from(script.slice(script.indexOf(',', start) + 1, end - 1), 'base64'),
    // What it asks of Node, no browser has.
    script: `${script.slice(0, start)}"${VISION}";${script.slice(end + rest.length)}`.replace(
      /require\("\w+"\)/g,
      '{}',
    ),
  }
}

/** For the scripts of workers: OpenCV then loads its program from a file of its own, and browsers need not unpack it. */
export const smallVision = (): Plugin => ({
  name: 'small-vision',
  apply: 'build',
  transform: {
    filter: { id: /[\\/]opencv-js[\\/]dist[\\/]opencv\.js$/ },
    handler: script => ({ code: splitVision(script).script, map: null }),
  },
})

/** Puts these files beside the client. None of them is part of a page, and each is too large to be compressed as well as can be. */
export const scannerRuntime = (): Plugin => ({
  name: 'scanner-runtime',
  applyToEnvironment: ({ name }) => name === 'client',
  configureServer(vite) {
    vite.middlewares.use((request, response, next) => {
      const file = files[request.url ?? '']
      if (!file) return next()
      response.setHeader('content-type', file.endsWith('.js') ? 'text/javascript' : 'application/octet-stream')
      createReadStream(file).pipe(response)
    })
  },
  async writeBundle({ dir }) {
    const write = async (address: string, content: Buffer) => {
      const path = `${dir}${address}`
      await mkdir(dirname(path), { recursive: true })
      await writeFile(path, content)
      if (path.endsWith('.gz')) return
      const params = { [constants.BROTLI_PARAM_QUALITY]: 9 }
      await writeFile(`${path}.br`, await promisify(brotliCompress)(content, { params }))
    }
    const vision = splitVision(readFileSync('node_modules/@techstark/opencv-js/dist/opencv.js', 'latin1'))
    await Promise.all([
      write(VISION, vision.program()),
      ...Object.entries(files).map(async ([address, file]) => write(address, await readFile(file))),
    ])
  },
})
