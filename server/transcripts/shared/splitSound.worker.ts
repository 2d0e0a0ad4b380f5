import { openAsBlob } from 'node:fs'
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { EncodedPacket } from 'mediabunny'
import { inWorker } from '#server/core/jobs/inWorker.ts'

/** What a service for speech takes at once. */
const PIECE_SECONDS = 10 * 60

/** Writes the sound of a film without its pictures into a folder, piece by piece, and answers where each has its place in it. */
export const splitSound = inWorker(
  'splitSound',
  async ({ path, folder }: { path: string; folder: string }) => {
    const pieces: { start: number; path: string }[] = []
    for await (const { start, sound, ending } of soundIn(await openAsBlob(path))) {
      const piece = { start, path: join(folder, pieces.length + ending) }
      await writeFile(piece.path, new Uint8Array(sound))
      pieces.push(piece)
    }
    return pieces
  },
  { seconds: 900, megabytes: 600 },
)

async function* soundIn(film: Blob) {
  const {
    BlobSource,
    BufferTarget,
    EncodedAudioPacketSource,
    EncodedPacketSink,
    Input,
    MATROSKA,
    MP4,
    Mp4OutputFormat,
    Output,
    QTFF,
    WEBM,
    WebMOutputFormat,
  } = await import('mediabunny')
  const input = new Input({ formats: [WEBM, MATROSKA, MP4, QTFF], source: new BlobSource(film) })
  const track = await input.getPrimaryAudioTrack()
  const codec = await track?.getCodec()
  if (!track || !codec) return
  const decoderConfig = (await track.getDecoderConfig()) ?? undefined

  async function pack(packets: EncodedPacket[], start: number) {
    const target = new BufferTarget()
    const webm = new WebMOutputFormat()
    const format = webm.getSupportedAudioCodecs().includes(codec!) ? webm : new Mp4OutputFormat()
    const output = new Output({ format, target })
    const source = new EncodedAudioPacketSource(codec!)
    output.addAudioTrack(source)
    await output.start()
    for (const packet of packets)
      await source.add(packet.clone({ timestamp: Math.max(0, packet.timestamp - start) }), { decoderConfig })
    await output.finalize()
    return { start, sound: target.buffer!, ending: format.fileExtension }
  }

  let packets: EncodedPacket[] = []
  let start = 0
  for await (const packet of new EncodedPacketSink(track).packets()) {
    if (packets.length && packet.timestamp - start >= PIECE_SECONDS) {
      yield pack(packets, start)
      packets = []
    }
    if (!packets.length) start = packet.timestamp
    packets.push(packet)
  }
  if (packets.length) yield pack(packets, start)
}
