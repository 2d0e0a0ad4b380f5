import {
  BufferTarget,
  EncodedAudioPacketSource,
  EncodedPacket,
  EncodedVideoPacketSource,
  Output,
  WebMOutputFormat,
} from 'mediabunny'

/** Three seconds as a browser records them: nobody knows its length before its end. */
export async function recordFilm() {
  const target = new BufferTarget()
  const output = new Output({ format: new WebMOutputFormat({ appendOnly: true }), target })
  const source = new EncodedVideoPacketSource('vp8')
  output.addVideoTrack(source)
  const sound = new EncodedAudioPacketSource('opus')
  output.addAudioTrack(sound)
  await output.start()
  const decoderConfig = { codec: 'vp8', codedWidth: 16, codedHeight: 16 }
  for (let second = 0; second < 3; second++)
    await source.add(new EncodedPacket(new Uint8Array(50).fill(second), 'key', second, 1), { decoderConfig })
  const opus = { codec: 'opus', numberOfChannels: 1, sampleRate: 48_000 }
  for (let second = 0; second < 3; second++)
    await sound.add(new EncodedPacket(new Uint8Array(50).fill(second), 'key', second, 1), { decoderConfig: opus })
  await output.finalize()
  return new Uint8Array(target.buffer!)
}
