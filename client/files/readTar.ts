import type { ArchiveEntry } from '#client/files/loadDocumentPreview.ts'

const BLOCK = 512
const decoder = new TextDecoder()
const textAt = (bytes: Uint8Array, from: number, length: number) =>
  decoder.decode(bytes.subarray(from, from + length)).replace(/\0[^]*/, '')

/** The name that a record before an entry gives it, where that has no room for it. */
const longName = (type: string, said: string) =>
  type === 'L' ? said : type === 'x' ? /(?:^|\n)\d+ path=(.*)\n/.exec(said)?.[1] : undefined

/** The first entries of a tape archive, and how many it has. Null: it is none. */
export function readTar(bytes: Uint8Array, most: number) {
  const entries: ArchiveEntry[] = []
  let count = 0
  let name: string | undefined
  for (let at = 0; at + BLOCK <= bytes.length && bytes[at];) {
    const isTar = textAt(bytes, at + 257, 6).startsWith('ustar')
    const size = parseInt(textAt(bytes, at + 124, 12).trim(), 8)
    if (!isTar || Number.isNaN(size)) return null
    const type = textAt(bytes, at + 156, 1)
    if ('LxgK'.includes(type || '0')) name = longName(type, textAt(bytes, at + BLOCK, size)) ?? name
    else {
      count += 1
      const folder = textAt(bytes, at + 345, 155)
      const said = name ?? (folder && `${folder}/`) + textAt(bytes, at, 100)
      if (count <= most) entries.push({ name: said.slice(0, 2048), size, directory: type === '5' })
      name = undefined
    }
    at += BLOCK + Math.ceil(size / BLOCK) * BLOCK
  }
  return count ? { entries, count, unpackedBytes: bytes.length } : null
}
