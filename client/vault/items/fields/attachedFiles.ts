import { toBase64 } from '#client/core/files/toBase64.ts'
import { textOf } from '#client/vault/items/vaultFields.ts'
import { isRecord } from '#common/core/isRecord.ts'

/** A file that lies within an item, and is encrypted with it. */
export interface AttachedFile {
  name: string
  mimeType: string
  /** All of it, as a data address. */
  dataUrl: string
}

const MOST_BYTES = 1_000_000
const MOST_TEXT = 3_500_000

export const attachedFilesOf = (value: unknown): AttachedFile[] =>
  Array.isArray(value)
    ? value.filter(isRecord).map(({ name, file_name, mimeType, dataUrl }) => ({
        name: textOf(name) || textOf(file_name),
        mimeType: textOf(mimeType),
        dataUrl: textOf(dataUrl),
      }))
    : []

/** Adds files to those that are there: all of them, or none. */
export async function attachFiles(attached: AttachedFile[], files: File[]): Promise<AttachedFile[]> {
  if (files.some(({ size }) => size > MOST_BYTES)) throw new Error('Each file must be under 1 MB.')
  const before = attached.reduce((sum, { dataUrl }) => sum + dataUrl.length, 0)
  const all = files.reduce((sum, { size }) => sum + Math.ceil((size * 4) / 3), before)
  if (all > MOST_TEXT) throw new Error('Total files in this field must stay under 3 MB.')
  const read = files.map(async file => {
    const mimeType = file.type || 'application/octet-stream'
    return { name: file.name, mimeType, dataUrl: `data:${mimeType};base64,${await toBase64(file)}` }
  })
  const added = await Promise.all(read).catch(() => {
    throw new Error('The file could not be read. Please try again.')
  })
  return [...attached, ...added]
}

/** The file itself again. */
export function blobOf({ dataUrl, mimeType }: AttachedFile) {
  const [, type = '', content] = /^data:([^,]*);base64,(.*)$/s.exec(dataUrl) ?? []
  if (content === undefined) throw new Error('This is no file.')
  const bytes = Uint8Array.from(atob(content), letter => letter.charCodeAt(0))
  return new Blob([bytes], { type: mimeType || type.split(';')[0] })
}
