/*
 * Opens a PDF, refuses it if it has too many pages, and yields one canvas per page, drawn only
 * once the caller is done with the one before.
 */
import { drawCanvas } from '#client/documents/scanner/loadImageCanvas.ts'
import { openPdf } from '#client/files/shared/openPdf.ts'

const MOST_PIXELS = 3200
const LARGEST_SCALE = 3

/** The pages of a PDF as pictures. Each is drawn when it is asked for. */
export async function* importScanPdf(file: Blob, mostPages: number) {
  const opening = openPdf(new Uint8Array(await file.arrayBuffer()))
  try {
    const pdf = await opening.promise
    if (pdf.numPages > mostPages) throw new Error('TOO_MANY_PAGES')
    for (let number = 1; number <= pdf.numPages; number++) {
      const page = await pdf.getPage(number)
      const { width, height } = page.getViewport({ scale: 1 })
      // A page of 595 by 842 is drawn 3 times as large, one of 1600 by 2000 only 1.6 times.
      const scale = Math.min(LARGEST_SCALE, MOST_PIXELS / Math.max(width, height))
      const canvas = drawCanvas(width * scale, height * scale)
      await page.render({ canvas, viewport: page.getViewport({ scale }) }).promise
      yield canvas
      page.cleanup()
    }
  } finally {
    await opening.destroy()
  }
}
