/*
 * Tells the type, size and frame count of a PNG, GIF, JPEG, WebP or BMP from its structure, and
 * refuses what breaks the limits here. `sniffImage` picks a reader by the first bytes. BMP is read
 * at fixed places; the other readers give `walk` a function that goes from part to part until it
 * answers with a size. Widths, heights and frame counts go through `measure`, so the limits are
 * applied in one place. Refusal is by exception: `check` throws a RangeError, as DataView does
 * when a read passes the end, and `sniffImage` turns both into undefined.
 */
import { MAIL_ATTACHMENT_PREVIEW_MAX_BYTES } from '#common/email/read/mailFiles.ts'

/** Counted over all frames, and also what the pictures within one mail may have together. */
export const MAIL_IMAGE_MAX_PIXELS = 64 * 2 ** 20
const MAIL_IMAGE_MAX_SIDE = 16_384
const MAIL_IMAGE_MAX_FRAMES = 256
/** How many parts of a picture are looked at. */
const MAIL_IMAGE_WALK_LIMIT = 4096

export interface ImageHeaderFacts {
  type: string
  width: number
  height: number
  /** 1, if nothing moves. */
  frames: number
  /**
   * Each frame counts as large as the whole picture, even if it covers less: 8 × 6 with 3 frames
   * gives 144.
   */
  pixels: number
}
type Size = Omit<ImageHeaderFacts, 'type'>

/**
 * It has to stay a RangeError: `sniffImage` catches that class alone and lets other errors
 * through.
 */
const unfit = () => new RangeError('No picture that can be shown safely.')

function check(isFit: unknown): asserts isFit {
  if (!isFit) throw unfit()
}

const fits = (value: number, most: number) => value >= 1 && value <= most

/**
 * The limits are inclusive and zero is refused. The product cannot wrap round to something small,
 * since numbers here are doubles.
 */
function measure(width: number, height: number, frames = 1): Size {
  const pixels = width * height * frames
  check(fits(width, MAIL_IMAGE_MAX_SIDE) && fits(height, MAIL_IMAGE_MAX_SIDE) && fits(frames, MAIL_IMAGE_MAX_FRAMES))
  check(pixels <= MAIL_IMAGE_MAX_PIXELS)
  return { width, height, frames, pixels }
}

/** A frame lies within the picture. */
function place(canvas: Size, x: number, y: number, width: number, height: number) {
  measure(width, height)
  check(x + width <= canvas.width && y + height <= canvas.height)
}

const lettersAt = (data: DataView, at: number, count: number) =>
  Array.from({ length: count }, (_, index) => String.fromCharCode(data.getUint8(at + index))).join('')

/**
 * Little-endian, for which DataView has no three-byte reader: 9D 01 2A gives 0x2A019D.
 */
const int24 = (data: DataView, at: number) => data.getUint16(at, true) + data.getUint8(at + 2) * 65_536

/** Calls `look` with one part after the other, which answers where the next one begins, or what is known at the end. */
function walk(start: number, look: (at: number) => number | Size): Size {
  let at = start
  // This bounds the work on a file of very many tiny parts, which is refused after the last step.
  for (let step = 0; step < MAIL_IMAGE_WALK_LIMIT; step++) {
    const next = look(at)
    if (typeof next !== 'number') return next
    at = next
  }
  throw unfit()
}

function readPng(data: DataView) {
  // `formats` has compared only the first half of the signature. The header must come first,
  // because the size is read at fixed places before the walk.
  check(data.getUint32(4) === 0x0d0a1a0a && data.getUint32(8) === 13 && lettersAt(data, 12, 4) === 'IHDR')
  const canvas = measure(data.getUint32(16), data.getUint32(20))
  let hasPicture = false
  let announced: number | undefined
  let frames = 0
  return walk(8, at => {
    const length = data.getUint32(at)
    const inside = at + 8
    // Four bytes of checksum follow the data and are not compared. The header's 13 bytes begin at
    // 16, so the next part begins at 33.
    const end = inside + length + 4
    check(end <= data.byteLength)
    switch (lettersAt(data, at + 4, 4)) {
      case 'IHDR':
        check(at === 8)
        break
      case 'acTL':
        check(announced === undefined && length === 8)
        announced = data.getUint32(inside)
        measure(canvas.width, canvas.height, announced)
        break
      case 'fcTL': {
        // Counting within the check refuses a frame beyond those announced at once; too few are
        // noticed at IEND.
        check(announced !== undefined && length === 26 && ++frames <= announced)
        const [width, height, x, y] = [4, 8, 12, 16].map(offset => data.getUint32(inside + offset))
        place(canvas, x!, y!, width!, height!)
        break
      }
      case 'IDAT':
        hasPicture = true
        break
      case 'IEND':
        // Without acTL no fcTL gets through, so `frames` is 0 and is compared with itself;
        // `measure` then counts one frame.
        check(!length && hasPicture && end === data.byteLength && frames === (announced ?? frames))
        return measure(canvas.width, canvas.height, announced)
    }
    return end
  })
}

function readGif(data: DataView) {
  const canvas = measure(data.getUint16(6, true), data.getUint16(8, true))
  // 0x80 says that a colour table follows, and the low three bits how long it is: flags of 0xF7
  // skip 3 × 2^8 = 768 bytes.
  const skipColours = (at: number, flags: number) => (flags & 0x80 ? at + 3 * 2 ** ((flags & 7) + 1) : at)
  function skipBlocks(at: number) {
    // A length leads each block and a zero ends them; `at` is left just behind that zero.
    for (let size = data.getUint8(at++); size; size = data.getUint8(at++)) at += size
    return at
  }
  let frames = 0
  return walk(skipColours(13, data.getUint8(10)), at => {
    const sort = data.getUint8(at)
    if (sort === 0x3b) {
      check(at + 1 === data.byteLength)
      // A file without a single frame fails here, as `measure` refuses 0.
      return measure(canvas.width, canvas.height, frames)
    }
    if (sort === 0x21) return skipBlocks(at + 2)
    check(sort === 0x2c)
    const [x, y, width, height] = [1, 3, 5, 7].map(offset => data.getUint16(at + offset, true))
    place(canvas, x!, y!, width!, height!)
    measure(canvas.width, canvas.height, ++frames)
    const code = skipColours(at + 10, data.getUint8(at + 9))
    check(data.getUint8(code) >= 2 && data.getUint8(code) <= 8)
    return skipBlocks(code + 1)
  })
}

function readJpeg(data: DataView) {
  let size: Size | undefined
  return walk(2, at => {
    check(data.getUint8(at) === 0xff)
    // Several 0xFF may stand before a marker. `at` moves along, so that the length is read from
    // the right place.
    while (data.getUint8(at + 1) === 0xff) at++
    const marker = data.getUint8(at + 1)
    // These markers stand alone, with no length behind them.
    if (marker === 0x01 || (marker >= 0xd0 && marker <= 0xd7)) return at + 2
    check(marker !== 0xd9)
    const length = data.getUint16(at + 2)
    const end = at + 2 + length
    check(length >= 2 && end <= data.byteLength)
    if (marker === 0xda) {
      // The compressed data from here on is not walked. Whether the file is whole is judged by the
      // end marker in its last two bytes.
      check(size && data.getUint16(data.byteLength - 2) === 0xffd9)
      return size
    }
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker)
    if (isFrame) {
      // Other kinds of frame, such as the lossless 0xC3, are refused, and so is a second frame
      // header that could change the size.
      check(marker <= 0xc2 && !size && length >= 8)
      const colours = data.getUint8(at + 9)
      check(data.getUint8(at + 4) === 8 && fits(colours, 4) && length === 8 + 3 * colours)
      size = measure(data.getUint16(at + 7), data.getUint16(at + 5))
    }
    return end
  })
}

/** How large the picture within a part of a WebP is, if that part is one. */
function readBitstream(data: DataView, name: string, at: number, length: number) {
  if (name === 'VP8 ') {
    check(length >= 10 && !(data.getUint8(at) & 1) && int24(data, at + 3) === 0x2a019d)
    return measure(data.getUint16(at + 6, true) & 0x3fff, data.getUint16(at + 8, true) & 0x3fff)
  }
  if (name !== 'VP8L') return
  check(length >= 5 && data.getUint8(at) === 0x2f)
  // Width and height stand in 14 bits each, less one: 8 × 6 is 7 + 5 × 2^14 = 81,927. The top
  // three bits must be zero.
  const bits = data.getUint32(at + 1, true)
  check(bits >>> 29 === 0)
  return measure((bits & 0x3fff) + 1, ((bits >>> 14) & 0x3fff) + 1)
}

function readWebp(data: DataView) {
  check(data.getUint32(4, true) + 8 === data.byteLength)
  let canvas: Size | undefined
  let moves = false
  let frames = 0
  let still: Size | undefined
  const isSame = (one: Size, other: Size) => one.width === other.width && one.height === other.height

  /** One part with its name; says where the next one begins. */
  function partAt(at: number, most: number) {
    const length = data.getUint32(at + 4, true)
    const inside = at + 8
    check(inside + length <= most)
    // A part of odd length has a filling byte that its length leaves out: 5 bytes from 20 on lead
    // to 26.
    return { name: lettersAt(data, at, 4), inside, length, end: inside + length + (length % 2) }
  }
  function readFrame(at: number, length: number) {
    // Frames count only after a VP8X part that has announced movement, since they are placed on
    // its canvas.
    check(moves && canvas && length >= 24 && !(data.getUint8(at + 15) & 0xfc))
    const [width, height] = [int24(data, at + 6) + 1, int24(data, at + 9) + 1]
    // Positions are stored halved, so they are doubled here.
    place(canvas, 2 * int24(data, at), 2 * int24(data, at + 3), width, height)
    measure(canvas.width, canvas.height, ++frames)
    const end = at + length
    let picture: Size | undefined
    walk(at + 16, inner => {
      // The parts must fill the frame exactly and hold a picture. At the end without one, `partAt`
      // finds no room and throws.
      if (inner === end && picture) return picture
      const part = partAt(inner, end)
      const found = readBitstream(data, part.name, part.inside, part.length)
      if (found) {
        check(!picture && found.width === width && found.height === height)
        picture = found
      }
      return part.end
    })
  }

  return walk(12, at => {
    if (at === data.byteLength) {
      check(moves ? frames : still)
      const { width, height } = (canvas ?? still)!
      return measure(width, height, moves ? frames : 1)
    }
    const { name, inside, length, end } = partAt(at, data.byteLength)
    if (name === 'VP8X') {
      const flags = data.getUint8(inside)
      // It may only be the first part, because what follows is compared with its canvas.
      check(at === 12 && length === 10 && !(flags & 0xc1) && !int24(data, inside + 1))
      canvas = measure(int24(data, inside + 4) + 1, int24(data, inside + 7) + 1)
      moves = !!(flags & 2)
    } else if (name === 'ANMF') readFrame(inside, length)
    else {
      const found = readBitstream(data, name, inside, length)
      if (found) {
        // A still file has one picture, as large as the canvas if there is one; a moving file has
        // its pictures within frames alone.
        check(!moves && !still && isSame(canvas ?? found, found))
        still = found
      }
    }
    return end
  })
}

function readBmp(data: DataView) {
  const [start, header, width, height, packing] = [10, 14, 18, 22, 30].map(at => data.getInt32(at, true))
  const bits = data.getUint16(28, true)
  check(header! >= 40 && 14 + header! <= data.byteLength && start! >= 14 + header!)
  // Only packings 0 and 3 pass, which leave the points uncompressed, so that the length needed
  // follows from the size.
  check([1, 4, 8, 16, 24, 32].includes(bits) && [0, 3].includes(packing!) && data.getUint16(26, true) === 1)
  const size = measure(width!, Math.abs(height!))
  // Rows are filled up to four bytes: 2 points of 24 bits are 48 bits, so 8 bytes. Bytes behind
  // the last row are allowed.
  check(start! + Math.ceil((size.width * bits) / 32) * 4 * size.height <= data.byteLength)
  return size
}

/**
 * The patterns see one character for each byte; `[^]` lets the four length bytes of a WebP be
 * anything, even a line break.
 */
const formats: { type: string; begins: RegExp; read: (data: DataView) => Size }[] = [
  { type: 'image/png', begins: /^\x89PNG/, read: readPng },
  { type: 'image/gif', begins: /^GIF8[79]a/, read: readGif },
  { type: 'image/jpeg', begins: /^\xff\xd8/, read: readJpeg },
  { type: 'image/webp', begins: /^RIFF[^]{4}WEBP/, read: readWebp },
  { type: 'image/bmp', begins: /^BM/, read: readBmp },
]

/**
 * What a picture is and how large, if it is whole and small enough to be shown. It reads how the file is built and none of its
 * colours, so that no decoder gets to see what a stranger has made to break it.
 */
export function sniffImage(bytes: unknown, type?: string): ImageHeaderFacts | undefined {
  if (!(bytes instanceof Uint8Array) || bytes.length < 8 || bytes.length > MAIL_ATTACHMENT_PREVIEW_MAX_BYTES) return
  const beginning = String.fromCharCode(...bytes.subarray(0, 12))
  const format = formats.find(({ begins }) => begins.test(beginning))
  if (!format || (type && type !== format.type)) return
  try {
    // The offset matters: a Uint8Array may be a window on a larger buffer, whose other bytes would
    // otherwise be read.
    return { type: format.type, ...format.read(new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)) }
  } catch (error) {
    if (error instanceof RangeError) return // it ends too early, or is too large
    throw error
  }
}
