import '#client/files/shared/copy.ts'
import { fetchPreviewBytes, tooLarge } from '#client/files/shared/readCappedBody.ts'
import { type FileKind, isPdfBytes, MAX_PREVIEW_BYTES } from '#common/files/fileKinds.ts'

/** Longer texts would hold up the browser. */
const MOST_TEXT_BYTES = 2 * 2 ** 20
const MOST_ENTRIES = 2000
/** A small file can hold more than a browser has room for. */
const MOST_UNPACKED_BYTES = 200 * 2 ** 20

export interface ArchiveEntry {
  name: string
  size: number
  directory: boolean
}

export interface DocumentTable {
  name: string
  rows: (string | number | boolean | Date | null)[][]
}

export type DocumentPreview =
  | { kind: 'pdf'; bytes: Uint8Array }
  | { kind: 'text'; text: string }
  | { kind: 'archive'; entries: ArchiveEntry[]; truncated: boolean }
  /** A page that needs nothing but itself. */
  | { kind: 'page'; html: string }
  | { kind: 'tables'; tables: DocumentTable[] }

/** What can be shown of a document. Null: it needs the program that made it. */
export async function loadDocumentPreview(
  address: string,
  kind: FileKind,
  signal: AbortSignal,
): Promise<DocumentPreview | null> {
  if (kind === 'text') {
    const bytes = await fetchPreviewBytes(address, MOST_TEXT_BYTES, signal)
    return { kind, text: new TextDecoder().decode(bytes) }
  }
  if (!['pdf', 'office', 'archive'].includes(kind)) return null
  const bytes = await fetchPreviewBytes(address, MAX_PREVIEW_BYTES, signal)
  if (isPdfBytes(bytes)) return { kind: 'pdf', bytes } // whatever it is called
  if (kind === 'pdf') throw new Error('This file is not a valid PDF.')
  if (bytes[0] !== 80 || bytes[1] !== 75) return null // "PK": all that can be read here is packed so
  const { entries, count, unpackedBytes } = await listZip(bytes)
  if (kind === 'archive') return { kind, entries, truncated: count > MOST_ENTRIES }
  if (unpackedBytes > MOST_UNPACKED_BYTES) throw tooLarge()
  const holds = (name: string) => entries.some(entry => entry.name === name)
  if (holds('word/document.xml')) return { kind: 'page', html: await drawDocument(bytes) }
  if (holds('xl/workbook.xml')) return { kind: 'tables', tables: await readTables(bytes) }
  return null
}

async function listZip(bytes: Uint8Array) {
  const { unzipSync } = await import('fflate')
  const entries: ArchiveEntry[] = []
  let count = 0
  let unpackedBytes = 0
  unzipSync(bytes, {
    filter({ name, originalSize }) {
      count += 1
      unpackedBytes += originalSize
      if (count <= MOST_ENTRIES)
        entries.push({ name: name.slice(0, 2048), size: originalSize, directory: name.endsWith('/') })
      return false // only the list is wanted
    },
  })
  return { entries, count, unpackedBytes }
}

/** Whatever stands in a document, it loads nothing from elsewhere. Its links would lead away from within the frame. */
const frame = `<meta http-equiv="content-security-policy"
  content="default-src 'none'; style-src 'unsafe-inline'; img-src data:; font-src data:">
  <style>body { margin: 0 } a { pointer-events: none }</style>`

async function drawDocument(bytes: Uint8Array) {
  const { renderAsync } = await import('docx-preview')
  const [page, styles] = [document.createElement('div'), document.createElement('div')]
  await renderAsync(bytes, page, styles, {
    useBase64URL: true,
    renderAltChunks: false,
    ignoreLastRenderedPageBreak: false,
  })
  return frame + styles.innerHTML + page.innerHTML
}

async function readTables(bytes: Uint8Array) {
  const { default: readWorkbook } = await import('read-excel-file/browser')
  const sheets = await readWorkbook(new Blob([bytes as Uint8Array<ArrayBuffer>]))
  return sheets.map(({ sheet, data }) => ({ name: sheet, rows: data as unknown as DocumentTable['rows'] }))
}
