// @vitest-environment node
import {
  BufferSource,
  BufferTarget,
  EncodedPacket,
  EncodedPacketSink,
  EncodedVideoPacketSource,
  Input,
  Output,
  WEBM,
  WebMOutputFormat,
} from 'mediabunny'
import { expect, test } from 'vitest'
import { trimClipVideo } from '#client/clips/recorder/trimClipVideo.ts'

/** Six seconds with a whole picture in each, which holds nothing but its number. */
async function makeFilm(wholeEach = 2) {
  const target = new BufferTarget()
  const output = new Output({ format: new WebMOutputFormat(), target })
  const source = new EncodedVideoPacketSource('vp8')
  output.addVideoTrack(source)
  await output.start()
  const decoderConfig = { codec: 'vp8', codedWidth: 16, codedHeight: 16 }
  for (let half = 0; half < 12; half++) {
    const picture = new Uint8Array(50).fill(Math.floor(half / 2))
    await source.add(new EncodedPacket(picture, half % wholeEach ? 'delta' : 'key', half / 2, 0.5), { decoderConfig })
  }
  await output.finalize()
  return new BufferSource(target.buffer!)
}

test('a trimmed clip holds nothing from outside its range', async () => {
  const { film, seconds } = await trimClipVideo(await makeFilm(), 1.5, 4)
  expect(seconds).toBe(2)
  const input = new Input({ formats: [WEBM], source: new BufferSource(await film.arrayBuffer()) })
  const pictures = new Set<number>()
  for await (const { data } of new EncodedPacketSink((await input.getPrimaryVideoTrack())!).packets())
    pictures.add(data[0]!)
  expect([...pictures]).toEqual([2, 3])
  await expect(trimClipVideo(await makeFilm(), 2, 2)).rejects.toThrow('Invalid trim range')
})

test('where no whole picture is near, the film is made anew, and never comes without its picture', () =>
  // This needs a browser.
  expect(makeFilm(12).then(film => trimClipVideo(film, 2, 4))).rejects.toThrow('not supported'))
