/*
 * Opens a zip archive held in memory and hands out its parts by name. The end record leads to the
 * directory, the directory gives the entries, and each entry is compared with the header in front
 * of its own data. All this happens once, before anything is unpacked, and the places found are
 * kept for `read`. A part is unpacked and checked against its size and checksum anew on each call.
 * Whatever does not fit ends in a `SourceError`.
 */
import { Inflate } from 'fflate'
import { decodeUnicode } from '#common/core/text/decodeText.ts'
import { SourceError } from '#common/crm/imports/sourceIssues.ts'

/** A workbook is an archive, and strangers may have made it: nothing of this is taken on trust. */
const MOST = { entries: 1000, entryBytes: 64_000_000, allBytes: 64_000_000 }

const SIGNATURES = { end: 0x06054b50, directory: 0x02014b50, local: 0x04034b50 }
/**
 * Only the fixed beginning of each record. Names, extra fields and comments follow it, as long as
 * the record itself says.
 */
const LENGTHS = { end: 22, directory: 46, local: 30 }
const isEncrypted = (flags: number) => (flags & 1) === 1
/** The sizes then stand behind the data too, and not in front of it. */
const hasLateSizes = (flags: number) => (flags & 8) === 8
const isUnicode = (flags: number) => (flags & 2048) === 2048
/** So much is unpacked at a time, so that what goes beyond its limit ends at once. */
const SLICE = 16_384

interface Entry {
  name: string
  flags: number
  method: number
  crc: number
  packed: number
  expanded: number
  /**
   * Where the local header begins, not the data: that place `checkLocal` works out.
   */
  offset: number
}

const crcTable = Uint32Array.from({ length: 256 }, (_, byte) => {
  let value = byte
  for (let bit = 0; bit < 8; bit++) value = value & 1 ? 0xedb88320 ^ (value >>> 1) : value >>> 1
  return value
})
function crcOf(bytes: Uint8Array) {
  let crc = 0xffffffff
  for (let at = 0; at < bytes.length; at++) crc = crcTable[(crc ^ bytes[at]!) & 255]! ^ (crc >>> 8)
  // `^` gives a signed number. `>>> 0` makes it unsigned, as `getUint32` reads the stored one;
  // otherwise sums from 0x80000000 up would never match.
  return (crc ^ 0xffffffff) >>> 0
}

/** The parts of an archive that somebody has sent, by their names. Each is unpacked when it is asked for. */
export function openArchive(bytes: Uint8Array) {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const end = findEnd(view)
  const entries = readDirectory(view, bytes, end)
  const starts = new Map<string, number>()
  const taken: [from: number, to: number][] = []
  const { offset: directory } = end
  for (const entry of entries.values()) {
    const start = checkLocal(view, bytes, entry, directory)
    starts.set(entry.name, start)
    taken.push([entry.offset, start + entry.packed])
  }
  // Once they are sorted, each range needs comparing only with the one before it. 0 to 100 and 80
  // to 150 overlap, as 80 < 100; a range that starts at 100 may follow, and gaps are allowed.
  taken.sort(([one], [other]) => one - other)
  // Many entries over the same bytes unpack to more than anybody has sent.
  if (taken.some(([from], at) => at && from < taken[at - 1]![1])) throw new SourceError('archive')

  return {
    has: (name: string) => entries.has(name),
    read(name: string) {
      const entry = entries.get(name)
      if (!entry) throw new SourceError('damaged')
      const start = starts.get(name)!
      const packed = bytes.subarray(start, start + entry.packed)
      // A part stored without compression is a view of the archive's own bytes: writing to it
      // would change the archive.
      const data = entry.method ? unpack(packed, entry.expanded) : packed
      if (data.length !== entry.expanded || crcOf(data) !== entry.crc) throw new SourceError('damaged')
      return data
    },
  }
}
export type Archive = ReturnType<typeof openArchive>

function findEnd(view: DataView) {
  const last = view.byteLength - LENGTHS.end
  // Goes backwards, as a comment of up to 65,535 bytes may follow the record. A signature counts
  // only if that comment ends exactly with the file. With fewer than 22 bytes the loop does not
  // run at all.
  for (let at = last; at >= Math.max(0, last - 65_535); at--) {
    if (
      view.getUint32(at, true) !== SIGNATURES.end ||
      at + LENGTHS.end + view.getUint16(at + 20, true) !== view.byteLength
    )
      continue
    const [disk, startDisk, own, count] = [4, 6, 8, 10].map(field => view.getUint16(at + field, true))
    const [size, offset] = [view.getUint32(at + 12, true), view.getUint32(at + 16, true)]
    const isWhole = !disk && !startDisk && own === count && offset + size === at
    if (!isWhole || !count || count > MOST.entries) throw new SourceError('archive')
    return { at, count, offset }
  }
  throw new SourceError('archive')
}

/**
 * Refuses "/a" and "a/../b", but not "_rels/.rels", where more follows the dot. Without the
 * Unicode flag only printable ASCII passes.
 */
function readName(bytes: Uint8Array, flags: number) {
  const name = decodeUnicode(bytes)
  // With one of these it could be taken for another file.
  const isAmbiguous = (text: string) =>
    /[\\\p{Cc}]|^\/|(^|\/)\.\.?(\/|$)/u.test(text) || (!isUnicode(flags) && /[^ -~]/.test(text))
  if (!name || isAmbiguous(name)) throw new SourceError('archive')
  return name
}

function readDirectory(view: DataView, bytes: Uint8Array, end: ReturnType<typeof findEnd>) {
  const entries = new Map<string, Entry>()
  let at = end.offset
  let total = 0
  for (let index = 0; index < end.count; index++) {
    if (at + LENGTHS.directory > end.at || view.getUint32(at, true) !== SIGNATURES.directory)
      throw new SourceError('archive')
    const [flags, method, nameLength, extra, comment, disk] = [8, 10, 28, 30, 32, 34].map(field =>
      view.getUint16(at + field, true),
    ) as [number, number, number, number, number, number]
    const [crc, packed, expanded, offset] = [16, 20, 24, 42].map(field => view.getUint32(at + field, true)) as [
      number,
      number,
      number,
      number,
    ]
    const next = at + LENGTHS.directory + nameLength + extra + comment
    if (next > end.at || isEncrypted(flags) || ![0, 8].includes(method) || disk) throw new SourceError('archive')
    const name = readName(bytes.subarray(at + LENGTHS.directory, at + LENGTHS.directory + nameLength), flags)
    if (entries.has(name)) throw new SourceError('archive')
    if (/vbaProject\.bin$/i.test(name)) throw new SourceError('macro')
    // These are declared sizes. `unpack` holds each part to its own, and so the limits bind what
    // is really unpacked too.
    total += expanded
    if (expanded > MOST.entryBytes || total > MOST.allBytes) throw new SourceError('expands')
    // Stored data has the same size twice. Compressed data may take a few bytes to say nothing,
    // but can not make something of no bytes.
    if (method ? expanded && !packed : packed !== expanded) throw new SourceError('damaged')
    entries.set(name, { name, flags, method, crc, packed, expanded, offset })
    at = next
  }
  if (at !== end.at) throw new SourceError('archive')
  return entries
}

/** What stands before the data has to say the same as the directory. Answers where the data begins. */
function checkLocal(view: DataView, bytes: Uint8Array, entry: Entry, directory: number) {
  const { offset, flags, method, name } = entry
  if (offset + LENGTHS.local > directory || view.getUint32(offset, true) !== SIGNATURES.local)
    throw new SourceError('archive')
  const [ownFlags, ownMethod, nameLength, extra] = [6, 8, 26, 28].map(field =>
    view.getUint16(offset + field, true),
  ) as [number, number, number, number]
  // Uses the lengths in this header, as its extra field may differ from the one in the directory.
  const start = offset + LENGTHS.local + nameLength + extra
  if (ownFlags !== flags || ownMethod !== method || start + entry.packed > directory) throw new SourceError('archive')
  const sizes = [14, 18, 22].map(field => view.getUint32(offset + field, true))
  const isSame = sizes.every((size, at) => size === [entry.crc, entry.packed, entry.expanded][at])
  if (!hasLateSizes(flags) && !isSame) throw new SourceError('damaged')
  if (readName(bytes.subarray(offset + LENGTHS.local, offset + LENGTHS.local + nameLength), flags) !== name)
    throw new SourceError('archive')
  return start
}

function unpack(packed: Uint8Array, expanded: number) {
  const data = new Uint8Array(expanded)
  let filled = 0
  const inflate = new Inflate(chunk => {
    if (filled + chunk.length > expanded) throw new SourceError('expands')
    data.set(chunk, filled)
    filled += chunk.length
  })
  try {
    // 40,000 packed bytes go in at 0, 16,384 and 32,768; only the third push is marked as the
    // last, as 49,152 >= 40,000.
    for (let at = 0; at < packed.length; at += SLICE)
      inflate.push(packed.subarray(at, at + SLICE), at + SLICE >= packed.length)
  } catch (error) {
    throw error instanceof SourceError ? error : new SourceError('damaged')
  }
  // Too much has already stopped in the callback. Too little would leave zeros at the end.
  if (filled !== expanded) throw new SourceError('damaged')
  return data
}
