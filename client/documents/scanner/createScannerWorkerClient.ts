/*
 * Sends pictures to a web worker and matches its replies to the callers by number. `run` stores a
 * `Pending` entry under a new id, and a reply, the timeout or `destroy` takes it out again and
 * settles it. After `destroy`, the next `run` opens a new worker.
 */
import type { PageQuad, ScanSettings } from '#client/documents/scanner/pageQuad.ts'
import type { CorrectedPage } from '#client/documents/scanner/worker/warpAndFilterPage.ts'

export interface Details {
  corners: PageQuad
  settings: ScanSettings
  maxEdge: number
}

export interface ScannerRequest extends Partial<Details> {
  id: number
  action: 'detect' | 'process'
  image: ImageData
}

export interface ScannerReply {
  id: number
  /**
   * For `detect`, null means that no page was found, which is not an error.
   */
  result?: PageQuad | CorrectedPage | null
  error?: string
}

interface Pending {
  resolve: (result: ScannerReply['result']) => void
  reject: (error: Error) => void
  timer: ReturnType<typeof setTimeout>
}

const PATIENCE_MS = 60_000

const startWorker = () => new Worker(new URL('./worker/scanner.worker.ts', import.meta.url), { type: 'module' })

/** Finds pages in pictures and makes them flat, beside the page that people look at. Each picture goes there, and is gone here. */
export function createScannerWorkerClient(
  start: () => Pick<Worker, 'postMessage' | 'terminate' | 'addEventListener'> = startWorker,
) {
  const pending = new Map<number, Pending>()
  let lastId = 0
  let worker: ReturnType<typeof start> | undefined = open()

  function open() {
    const worker = start()
    worker.addEventListener('message', event => {
      const { id, result, error } = (event as MessageEvent<ScannerReply>).data
      const request = take(id)
      if (error) request?.reject(new Error(error))
      else request?.resolve(result)
    })
    // The whole worker is given up, and with it every request still waiting.
    worker.addEventListener('error', destroy)
    return worker
  }
  /** It answers nothing any more, for example because its code did not arrive. Whoever tries again gets another. */
  function destroy() {
    worker?.terminate()
    worker = undefined
    fail()
  }

  // Whoever takes a request out is the only one to settle it. A reply that comes after the timeout
  // finds nothing and is ignored.
  function take(id: number) {
    const request = pending.get(id)
    pending.delete(id)
    clearTimeout(request?.timer)
    return request
  }
  function fail() {
    for (const id of pending.keys()) take(id)?.reject(new Error('PROCESSING_FAILED'))
  }

  function run(action: 'detect', image: ImageData): Promise<PageQuad | null>
  function run(action: 'process', image: ImageData, details: Details): Promise<CorrectedPage>
  function run(action: ScannerRequest['action'], image: ImageData, details?: Details) {
    const id = ++lastId
    return new Promise<ScannerReply['result']>((resolve, reject) => {
      // Gives up this request only; the worker goes on and others can still be answered.
      const timer = setTimeout(() => take(id)?.reject(new Error('PROCESSING_TIMEOUT')), PATIENCE_MS)
      pending.set(id, { resolve, reject, timer })
      worker ??= open()
      // The pixels are transferred, not copied: `image` is unusable afterwards, so each call needs
      // freshly read pixels.
      worker.postMessage({ id, action, image, ...details } satisfies ScannerRequest, [image.data.buffer])
    })
  }
  return { run, destroy }
}
