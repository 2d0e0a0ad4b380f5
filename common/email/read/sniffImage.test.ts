/*
 * Checks `sniffImage` against pictures that sharp encodes and against PNG and BMP files put
 * together byte by byte. The encoded ones show that the output of a real encoder is recognised
 * with its size and frames. The built ones reach exact limits and broken structures. Their
 * builders fill in what the readers look at and leave much of the rest zero.
 */
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { sniffImage } from '#common/email/read/sniffImage.ts'

const plain = (width: number, height: number, pages = 1) =>
  sharp({ create: { width, height: height * pages, channels: 3, background: '#F60', pageHeight: height } })
/** Frames that are alike would become one. */
const moving = async (type: 'gif' | 'webp') => {
  const frames = ['#F00', '#0F0', '#00F'].map(background =>
    sharp({ create: { width: 8, height: 6, channels: 3, background } })
      .png()
      .toBuffer(),
  )
  return sharp(await Promise.all(frames), { join: { animated: true } })
    [type]()
    .toBuffer()
}
const bytes = (...numbers: number[]) => Uint8Array.from(numbers)
const text = (word: string) => new TextEncoder().encode(word)
/**
 * Big-endian unless told otherwise, as DataView writes by default: PNG counts that way, while BMP
 * needs `isLittle`.
 */
const int = (value: number, isLittle = false) => {
  const data = new DataView(new ArrayBuffer(4))
  data.setInt32(0, value, isLittle)
  return new Uint8Array(data.buffer)
}
const join = (...parts: Uint8Array[]) => new Uint8Array(Buffer.concat(parts))
/**
 * The length counts the data alone. A zero stands where the checksum belongs: `readPng` does not
 * compare it, but its four bytes have to be there.
 */
const chunk = (name: string, ...data: Uint8Array[]) => {
  const inside = join(...data)
  return join(int(inside.length), text(name), inside, int(0))
}

/** A PNG by its parts alone: nobody decodes it here. */
const png = (width: number, height: number, ...parts: Uint8Array[]) =>
  join(
    bytes(137, 80, 78, 71, 13, 10, 26, 10),
    chunk('IHDR', int(width), int(height), bytes(8, 2, 0, 0, 0)),
    ...parts,
    chunk('IDAT', bytes(1)),
    chunk('IEND'),
  )
/**
 * Five numbers of four bytes and six bytes more make the 26 that `readPng` demands of an fcTL
 * part.
 */
const frame = (width: number, height: number, x = 0) =>
  chunk('fcTL', int(0), int(width), int(height), int(x), int(0), new Uint8Array(6))

/**
 * The points begin at byte 54, behind 14 + 40 bytes of headers. A row of 2 points with 24 bits
 * takes 6 bytes and is filled up to 8.
 */
const bmp = (height: number, packing = 0, missing = 0) =>
  join(
    text('BM'),
    new Uint8Array(8),
    int(54, true),
    int(40, true),
    int(2, true),
    int(height, true),
    bytes(1, 0, 24, 0),
    int(packing, true),
    new Uint8Array(20 + 8 * Math.abs(height) - missing),
  )

test('pictures that programs write are known by their form, with their size', async () => {
  const facts = { width: 8, height: 6, frames: 1, pixels: 48 }
  const still = plain(8, 6)
  const pictures = {
    png: await still.png().toBuffer(),
    gif: await still.gif().toBuffer(),
    webp: await still.webp().toBuffer(),
  }
  for (const [type, picture] of Object.entries(pictures))
    expect(sniffImage(picture)).toEqual({ type: `image/${type}`, ...facts })
  for (const options of [{ progressive: true }, {}])
    expect(sniffImage(await still.jpeg(options).toBuffer())).toEqual({ type: 'image/jpeg', ...facts })
  expect(sniffImage(await still.webp({ lossless: true }).toBuffer())).toMatchObject(facts)
  for (const type of ['gif', 'webp'] as const)
    expect(sniffImage(await moving(type))).toMatchObject({
      type: `image/${type}`,
      width: 8,
      height: 6,
      frames: 3,
      pixels: 144,
    })
  // A negative height says that the rows run from top to bottom; the size still comes out as 3.
  expect(sniffImage(bmp(-3))).toMatchObject({ type: 'image/bmp', width: 2, height: 3 })
  expect(sniffImage(pictures.png, 'image/jpeg')).toBeUndefined()
})

test('what is cut, goes on behind its end, or is too large for a decoder is no picture', async () => {
  const jpeg = await plain(8, 6).jpeg().toBuffer()
  const spoilt = Object.entries({
    png: await plain(8, 6).png().toBuffer(),
    gif: await moving('gif'),
    webp: await moving('webp'),
  }).flatMap(([type, picture]) => [
    [`${type}, cut`, picture.subarray(0, -1)],
    [`${type}, with more behind it`, join(picture, bytes(0))],
  ])
  // 16,384 × 16,384 keeps to the longest side but has 2^28 points, four times too many. The frame
  // at x = 1 ends at 5 in a picture 4 wide. The cut BMP has 77 bytes where 78 are needed.
  const cases: Record<string, Uint8Array> = {
    ...Object.fromEntries(spoilt),
    'jpeg, cut': jpeg.subarray(0, -2),
    'jpeg, lossless': join(bytes(0xff, 0xd8, 0xff, 0xc3, 0, 11, 8, 0, 1, 0, 1, 1, 0, 0, 0), jpeg.subarray(2)),
    'too many points': png(16_384, 16_384),
    'too wide': png(16_385, 1),
    'no width': png(0, 1),
    'too many frames': png(1, 1, chunk('acTL', int(257), int(0))),
    'a frame too few': png(4, 4, chunk('acTL', int(3), int(0)), frame(4, 4), frame(4, 4)),
    'a frame outside': png(4, 4, chunk('acTL', int(1), int(0)), frame(4, 4, 1)),
    'bmp, cut': bmp(3, 0, 1),
    'bmp, packed': bmp(3, 1),
    'a page': text('<svg xmlns="http://www.w3.org/2000/svg"/>'),
  }
  // Comparing names makes a failure say which case got through.
  expect(Object.keys(cases).filter(name => sniffImage(cases[name]))).toEqual([])
  // Exactly 2^26 points: the limit itself is still allowed.
  expect(sniffImage(png(8192, 8192))).toMatchObject({ pixels: 2 ** 26 })
  expect(sniffImage(png(4, 4, chunk('acTL', int(2), int(0)), frame(4, 4), frame(2, 2, 2)))).toMatchObject({ frames: 2 })
})
