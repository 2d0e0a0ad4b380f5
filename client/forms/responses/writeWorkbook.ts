import type { Sheet } from '#client/core/files/packWorkbook.ts'
import type { WorkbookPart } from '#client/forms/responses/workbook.worker.ts'

/** So many rows are made at once, and then whoever clicks meanwhile has their turn. */
const ROWS_AT_ONCE = 200

interface LateSheet extends Omit<Sheet, 'rows'> {
  /** Made one after the other, as they are needed. */
  rows: () => Iterable<Sheet['rows'][number]>
}

/** Writes a workbook beside the page, which goes on answering. */
export async function writeWorkbook(sheets: LateSheet[], nameless: string, isRightToLeft: boolean) {
  const worker = new Worker(new URL('./workbook.worker.ts', import.meta.url), { type: 'module' })
  const tell = (part: WorkbookPart) => worker.postMessage(part)
  const written = new Promise<Blob>((resolve, reject) => {
    worker.addEventListener('message', ({ data }: MessageEvent<Blob>) => resolve(data))
    worker.addEventListener('error', ({ message }) => reject(new Error(message)))
  })
  written.catch(() => {}) // is heard below, unless a row fails before
  try {
    for (const { rows, ...sheet } of sheets) {
      tell({ sheet })
      let part: Sheet['rows'] = []
      for (const row of rows()) {
        part.push(row)
        if (part.length < ROWS_AT_ONCE) continue
        tell({ rows: part })
        part = []
        await new Promise(resolve => setTimeout(resolve))
      }
      tell({ rows: part })
    }
    tell({ nameless, isRightToLeft })
    return await written
  } finally {
    worker.terminate()
  }
}
