import type { ScanPaper } from '#client/documents/scanner/buildScanPdf.ts'
import type { OcrLanguage } from '#client/documents/scanner/createScanOcr.ts'
import type { PageQuad, ScanSettings } from '#client/documents/scanner/pageQuad.ts'

/** One side of paper, as it was photographed, and what is to become of it. */
export interface ScanPage {
  id: string
  /** The photograph. */
  blob: File
  url: string
  corners: PageQuad
  /**
   * Where the corners come from: the page was found, it was not, nobody could look, or nobody had to, since it is a page of a PDF.
   */
  cropSource: 'detected' | 'manual' | 'unavailable' | 'full'
  /** The corners before somebody has moved them. */
  cropUndo: PageQuad | null
  selected: boolean
  settings: ScanSettings
}

export interface ScanOptions {
  name: string
  format: 'pdf' | 'jpeg'
  quality: keyof typeof qualities
  paper: ScanPaper
  ocrLanguage: OcrLanguage
  /** Text is read, so that it can be searched and selected. */
  searchable: boolean
}

/** The longest side of a page, and how well its picture is kept. */
export const qualities = {
  standard: { maxEdge: 1600, jpeg: 0.82 },
  high: { maxEdge: 2400, jpeg: 0.92 },
  best: { maxEdge: 3200, jpeg: 0.97 },
}

/** A file that was made of the pages. */
export interface ScanOutput {
  file: File
  url: string
  attached: boolean
}

export const MOST_PAGES = 20
export const plainLook: ScanSettings = { filter: 'enhanced', brightness: 0, contrast: 0, rotation: 0 }
