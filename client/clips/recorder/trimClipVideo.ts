import {
  BufferSource,
  BufferTarget,
  Conversion,
  EncodedPacketSink,
  Input,
  MP4,
  Mp4OutputFormat,
  Output,
  type Source,
  WEBM,
  WebMOutputFormat,
} from 'mediabunny'
import { remakeRange } from '#client/clips/recorder/remakeRange.ts'

/** So much may be missing at the beginning of the range. Where the next whole picture comes later, the film is made anew. */
const MOST_SECONDS_LOST = 1.2

/** A film of its own that holds this range of another one, in seconds, and nothing from outside it. */
export async function trimClipVideo(source: Source, start: number, end: number) {
  if (!(end > start)) throw new RangeError('Invalid trim range')
  const input = new Input({ formats: [WEBM, MP4], source })
  try {
    const isMp4 = (await input.getFormat()) === MP4
    const target = new BufferTarget()
    const output = new Output({ target, format: isMp4 ? new Mp4OutputFormat() : new WebMOutputFormat() })
    const beginning = await findBeginning(input, start, end)
    if (beginning === undefined) {
      if (!('VideoEncoder' in globalThis)) throw new Error('Trimming is not supported in this browser')
      await remakeRange(input, output, start, end)
    } else {
      const trim = { start: beginning, end }
      const copy = { mode: 'forced', boundaryPolicy: 'shrink', shiftTolerance: Infinity } as const
      const conversion = await Conversion.init({ input, output, trim, copy, showWarnings: false })
      if (!conversion.isValid || conversion.discardedTracks.length) throw new Error('This film can not be trimmed.')
      await conversion.execute()
    }
    const type = isMp4 ? 'video/mp4' : 'video/webm'
    return { film: new Blob([target.buffer!], { type }), seconds: await lengthOf(target.buffer!) }
  } finally {
    input.dispose()
  }
}

/**
 * The next whole picture, if it is near: sound and picture then begin together. Where nothing moves there may be none for long, and the
 * one that shows at the beginning has to be made anew.
 */
async function findBeginning(input: Input, start: number, end: number) {
  const track = await input.getPrimaryVideoTrack()
  if (!track) return start
  const pictures = new EncodedPacketSink(track)
  const before = await pictures.getKeyPacket(start)
  if (before?.timestamp === start) return start
  const next = before ? await pictures.getNextKeyPacket(before) : await pictures.getFirstKeyPacket()
  return next && next.timestamp < Math.min(end, start + MOST_SECONDS_LOST) ? next.timestamp : undefined
}

const lengthOf = (film: ArrayBuffer) =>
  new Input({ formats: [WEBM, MP4], source: new BufferSource(film) }).computeDuration()
