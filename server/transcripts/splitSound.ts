import {
  BlobSource,
  BufferTarget,
  EncodedAudioPacketSource,
  type EncodedPacket,
  EncodedPacketSink,
  Input,
  Output,
  WEBM,
  WebMOutputFormat,
} from 'mediabunny'

/** What a service for speech takes at once. */
const PIECE_SECONDS = 10 * 60

/** The sound of a recording without its pictures, piece by piece, each with its place in it. */
export async function* splitSound(film: Blob, pieceSeconds = PIECE_SECONDS) {
  const input = new Input({ formats: [WEBM], source: new BlobSource(film) })
  const track = await input.getPrimaryAudioTrack()
  const codec = await track?.getCodec()
  if (!track || !codec) return
  const decoderConfig = (await track.getDecoderConfig()) ?? undefined

  async function pack(packets: EncodedPacket[], start: number) {
    const target = new BufferTarget()
    const output = new Output({ format: new WebMOutputFormat(), target })
    const source = new EncodedAudioPacketSource(codec!)
    output.addAudioTrack(source)
    await output.start()
    for (const packet of packets)
      await source.add(packet.clone({ timestamp: Math.max(0, packet.timestamp - start) }), { decoderConfig })
    await output.finalize()
    return { start, sound: new Blob([target.buffer!], { type: 'audio/webm' }) }
  }

  let packets: EncodedPacket[] = []
  let start = 0
  for await (const packet of new EncodedPacketSink(track).packets()) {
    if (packets.length && packet.timestamp - start >= pieceSeconds) {
      yield pack(packets, start)
      packets = []
    }
    if (!packets.length) start = packet.timestamp
    packets.push(packet)
  }
  if (packets.length) yield pack(packets, start)
}
