import '#client/files/shared/copy.ts'
import { fetchPreviewBytes } from '#client/files/shared/readCappedBody.ts'
import { type FileKind, isPdfBytes, MAX_PREVIEW_BYTES } from '#common/files/fileKinds.ts'

/** Longer texts would hold up the browser. */
const MOST_TEXT_BYTES = 2 * 2 ** 20
const MOST_ENTRIES = 2000

export interface ArchiveEntry {
  name: string
  size: number
  directory: boolean
}

export type DocumentPreview =
  | { kind: 'pdf'; bytes: Uint8Array }
  | { kind: 'text'; text: string }
  | { kind: 'archive'; entries: ArchiveEntry[]; truncated: boolean }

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
  return kind === 'archive' && bytes[0] === 80 && bytes[1] === 75 ? listZip(bytes) : null
}

async function listZip(bytes: Uint8Array): Promise<DocumentPreview> {
  const { unzipSync } = await import('fflate')
  const entries: ArchiveEntry[] = []
  let count = 0
  unzipSync(bytes, {
    filter({ name, originalSize }) {
      count += 1
      if (count <= MOST_ENTRIES)
        entries.push({ name: name.slice(0, 2048), size: originalSize, directory: name.endsWith('/') })
      return false // only the list is wanted
    },
  })
  return { kind: 'archive', entries, truncated: count > MOST_ENTRIES }
}
