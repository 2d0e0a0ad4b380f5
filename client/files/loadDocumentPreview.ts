import '#client/files/shared/lateCopy.ts'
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

/** What can be shown of a document. Null: it needs the program that made it, or is damaged. */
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
  if (kind === 'pdf') throw new Error('This file does not contain a valid PDF. Check the original file.')
  if (bytes[0] !== 80 || bytes[1] !== 75) return null // "PK": all that can be read here is packed so
  const list = await listZip(bytes)
  if (!list) return null
  const { entries, count, unpackedBytes } = list
  if (kind === 'archive') return { kind, entries, truncated: count > MOST_ENTRIES }
  if (unpackedBytes > MOST_UNPACKED_BYTES) throw tooLarge()
  const holds = (name: string) => entries.some(entry => entry.name === name)
  if (holds('word/document.xml')) return drawDocument(bytes)
  if (holds('xl/workbook.xml')) return readTables(bytes)
  return null
}

async function listZip(bytes: Uint8Array) {
  const { unzipSync } = await import('fflate')
  const entries: ArchiveEntry[] = []
  let count = 0
  let unpackedBytes = 0
  const note = ({ name, originalSize }: { name: string; originalSize: number }) => {
    count += 1
    unpackedBytes += originalSize
    if (count <= MOST_ENTRIES)
      entries.push({ name: name.slice(0, 2048), size: originalSize, directory: name.endsWith('/') })
    return false // only the list is wanted
  }
  try {
    unzipSync(bytes, { filter: note })
  } catch {
    return null // it is damaged
  }
  return { entries, count, unpackedBytes }
}

/** Whatever stands in a document, it loads nothing from elsewhere. Its links would lead away from within the frame. */
const frame = `<meta http-equiv="content-security-policy"
  content="default-src 'none'; style-src 'unsafe-inline'; img-src data:; font-src data:">
  <style>
    body { margin: 0; font-family: sans-serif }
    a { pointer-events: none }
    .docx-wrapper { padding: 24px !important; background: none !important }
    @media (max-width: 850px) {
      .docx-wrapper { padding: 0 !important }
      .docx-wrapper > section.docx { width: auto !important; margin: 0 !important; padding: 24px 16px !important }
    }
  </style>`

async function drawDocument(bytes: Uint8Array): Promise<DocumentPreview | null> {
  const { renderAsync } = await import('docx-preview')
  const [page, styles] = [document.createElement('div'), document.createElement('div')]
  const options = { useBase64URL: true, renderAltChunks: false, ignoreLastRenderedPageBreak: false }
  return renderAsync(bytes, page, styles, options).then(
    () => ({ kind: 'page', html: styles.innerHTML + frame + page.innerHTML }),
    () => null,
  )
}

async function readTables(bytes: Uint8Array): Promise<DocumentPreview | null> {
  const { default: readWorkbook } = await import('read-excel-file/browser')
  return readWorkbook(new Blob([bytes as Uint8Array<ArrayBuffer>])).then(
    sheets => ({
      kind: 'tables',
      tables: sheets.map(({ sheet, data }) => ({ name: sheet, rows: data as unknown as DocumentTable['rows'] })),
    }),
    () => null,
  )
}
