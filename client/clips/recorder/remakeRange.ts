import {
  EncodedAudioPacketSource,
  EncodedPacketSink,
  type Input,
  type Output,
  QUALITY_HIGH,
  VideoSampleSink,
  VideoSampleSource,
} from 'mediabunny'

/** So long before its end the last picture shows once more, since a film is as long as its pictures. */
const LAST_SECONDS = 0.04

/** Makes the pictures of a range anew, and copies its sound. It begins with the picture that shows then, however old that is. */
export async function remakeRange(input: Input, output: Output, start: number, end: number) {
  const video = (await input.getPrimaryVideoTrack())!
  const audio = await input.getPrimaryAudioTrack()
  const codec = await audio?.getCodec()
  const pictures = new VideoSampleSource({ codec: (await video.getCodec()) ?? 'vp8', quality: QUALITY_HIGH })
  output.addVideoTrack(pictures)
  const sound = codec && new EncodedAudioPacketSource(codec)
  if (sound) output.addAudioTrack(sound)
  await output.start()

  async function addPictures() {
    const sink = new VideoSampleSink(video)
    let last = await sink.getSample(start)
    last?.setTimestamp(0)
    if (last) await pictures.add(last)
    for await (const sample of sink.samples(start, end)) {
      if (sample.timestamp <= start) {
        sample.close()
        continue
      }
      sample.setTimestamp(sample.timestamp - start)
      await pictures.add(sample)
      last?.close()
      last = sample
    }
    const finish = end - start - LAST_SECONDS
    if (last && last.timestamp < finish) {
      last.setTimestamp(finish)
      await pictures.add(last)
    }
    last?.close()
    pictures.close()
  }
  async function addSound() {
    if (!audio || !sound) return
    const decoderConfig = (await audio.getDecoderConfig()) ?? undefined
    const sink = new EncodedPacketSink(audio)
    for await (const packet of sink.packets((await sink.getPacket(start)) ?? undefined)) {
      if (packet.timestamp + packet.duration > end) break
      if (packet.timestamp >= start)
        await sound.add(packet.clone({ timestamp: packet.timestamp - start }), { decoderConfig })
    }
    sound.close()
  }
  await Promise.all([addPictures(), addSound()])
  await output.finalize()
}
