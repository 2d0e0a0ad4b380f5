import type { ReadPage } from '#client/documents/scanner/createScanOcr.ts'

export interface ExportedPage {
  jpeg: Blob
  width: number
  height: number
  read?: ReadPage
}

export type ScanPaper = 'auto' | 'a4' | 'letter'

const A4 = [595.28, 841.89] as const
const LETTER = [612, 792] as const
/** 240 pixels an inch. */
const POINTS_PER_PIXEL = 0.3

/** How large the paper is, in points, and where the picture lies on it: as large as it fits, in the middle. */
export function layOutPage(width: number, height: number, paper: ScanPaper) {
  const size = paper === 'letter' ? LETTER : A4
  const [across, down] =
    paper === 'auto'
      ? [width * POINTS_PER_PIXEL, height * POINTS_PER_PIXEL]
      : width > height
        ? [size[1], size[0]]
        : size
  const scale = Math.min(across / width, down / height)
  const box = { width: width * scale, height: height * scale }
  return {
    size: [across, down] as [number, number],
    box: { ...box, x: (across - box.width) / 2, y: (down - box.height) / 2 },
  }
}

/** One PDF of all pages. Where text was read, it can be searched and selected. */
export async function buildScanPdf(pages: readonly ExportedPage[], title: string, paper: ScanPaper) {
  const { PDFDocument } = await import('pdf-lib')
  const pdf = await PDFDocument.create()
  pdf.setTitle(title)
  pdf.setCreator('Ririda document scanner')
  for (const { jpeg, width, height, read } of pages) {
    const { size, box } = layOutPage(width, height, paper)
    const page = pdf.addPage(size)
    if (read?.pdf) {
      const [picture] = await pdf.embedPdf(read.pdf, [0])
      page.drawPage(picture!, box)
    } else page.drawImage(await pdf.embedJpg(await jpeg.arrayBuffer()), box)
  }
  return new Blob([new Uint8Array(await pdf.save())], { type: 'application/pdf' })
}
