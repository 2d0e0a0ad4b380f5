import { readFile } from 'node:fs/promises'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import type { Download } from 'playwright-core'

/** What stands on the first page of a PDF that somebody has downloaded. */
export async function pdfText(file: Download) {
  const data = new Uint8Array(await readFile(await file.path()))
  const { items } = await (await (await getDocument({ data }).promise).getPage(1)).getTextContent()
  return items.map(item => ('str' in item ? item.str : '')).join('')
}
