/** What the server keeps for it, put there by `tools/scannerRuntime.ts`. */
const RUNTIME = '/scanner-runtime/ocr-6.0.1'
const PATIENCE_MS = 120_000
/** Most pages come out with about so many pixels an inch. */
const RESOLUTION = '200'

export type OcrLanguage = 'eng' | 'fas' | 'both'

/** What was read on a page. */
export interface ReadPage {
  text: string
  confidence: number
  /** The picture of the page, with its text over it, to be found and selected. */
  pdf?: Uint8Array
}

export type ScanOcr = Awaited<ReturnType<typeof createScanOcr>>

/** Starts what reads printed text. `onProgress` hears from 0 to 1, also while it reads. */
export async function createScanOcr(language: OcrLanguage, onProgress: (share: number) => void, signal?: AbortSignal) {
  const { createWorker, OEM, PSM } = await import('tesseract.js')
  if (signal?.aborted) throw new Error('CANCELLED')
  const ending = new AbortController()
  const ended = new Promise<never>((_, reject) => {
    const timer = setTimeout(() => reject(new Error('OCR_TIMEOUT')), PATIENCE_MS)
    ending.signal.addEventListener('abort', () => clearTimeout(timer))
    signal?.addEventListener('abort', () => reject(new Error('CANCELLED')), { once: true, signal: ending.signal })
  })
  const folder = window.location.origin + RUNTIME
  const starting = createWorker(language === 'both' ? ['eng', 'fas'] : [language], OEM.LSTM_ONLY, {
    workerPath: `${folder}/worker.min.js`,
    corePath: folder,
    langPath: folder,
    workerBlobURL: false,
    gzip: true,
    cacheMethod: 'none', // browsers keep the models by themselves, and know when they are out of date
    logger: ({ progress }) => onProgress(progress || 0),
    errorHandler: () => {}, // whoever has asked hears it, too
  })
  const ready = starting.then(async engine => {
    await engine.setParameters({ tessedit_pageseg_mode: PSM.AUTO, user_defined_dpi: RESOLUTION })
    return engine
  })
  try {
    const engine = await Promise.race([ready, ended])
    const read = async (image: Blob, pdfTitle: string) =>
      (await engine.recognize(image, { pdfTitle }, { text: true, pdf: true })).data
    return {
      async recognize(image: Blob, title: string): Promise<ReadPage> {
        let page = await read(image, title)
        if (!page.text.trim()) {
          // Letters that would be very large at that resolution are taken for pictures. It can find out by itself, too.
          await engine.setParameters({ user_defined_dpi: '0' })
          page = await read(image, title).finally(() => engine.setParameters({ user_defined_dpi: RESOLUTION }))
        }
        const { text, confidence, pdf } = page
        return { text: text || '', confidence, pdf: pdf ? new Uint8Array(pdf) : undefined }
      },
      destroy: () => void engine.terminate(),
    }
  } catch (error) {
    starting.then(engine => engine.terminate()).catch(() => {}) // also if it comes up only now
    throw error instanceof Error ? error : new Error(String(error))
  } finally {
    ending.abort()
  }
}
