import { getDocument, GlobalWorkerOptions } from 'pdfjs-dist'

/** The worker that reads documents, and what some of them need to be drawn: fonts, tables of letters, decoders of scanned pages. Each loads when one asks. */
const files = import.meta.glob<string>(
  [
    '/node_modules/pdfjs-dist/build/pdf.worker.min.mjs',
    '/node_modules/pdfjs-dist/cmaps/*.bcmap',
    '/node_modules/pdfjs-dist/standard_fonts/*.{pfb,ttf}',
    '/node_modules/pdfjs-dist/wasm/*.{wasm,js}',
  ],
  { query: '?url&no-inline', import: 'default', eager: true },
)
const addresses = new Map(Object.entries(files).map(([path, address]) => [path.replace(/^.*\//, ''), address]))

GlobalWorkerOptions.workerSrc = addresses.get('pdf.worker.min.mjs')!

class PdfParts {
  async fetch({ filename }: { filename: string }) {
    const address = addresses.get(filename)
    if (!address) throw new Error(`There is no ${filename}`)
    return new Uint8Array(await (await fetch(address)).arrayBuffer())
  }
}

/** Opens a document. `destroy` gives back all that it takes. */
export const openPdf = (bytes: Uint8Array) =>
  getDocument({
    data: bytes.slice(), // it goes to the worker and would be gone here
    useSystemFonts: true,
    cMapPacked: true,
    useWorkerFetch: false,
    BinaryDataFactory: PdfParts,
  })
