import { createPicture, keepOnly, type Mix } from '#client/calls/media/createPicture.ts'

/** So long whoever has pressed something waits for it. */
const SILENCE_MS = 5_000

/** Makes one film of a call: one picture, and all voices together. `read` says what there is to see and hear right now. */
export function createMixer(read: () => Mix) {
  const context = new AudioContext()
  const output = context.createMediaStreamDestination()
  const silence = new ConstantSourceNode(context, { offset: 0 }) // so that there is sound, even if nobody says a word
  silence.connect(output)
  silence.start()
  const voices = new Map<MediaStreamTrack, MediaStreamAudioSourceNode>()

  function listen({ people }: Mix) {
    const heard = people.flatMap(({ audio }) => audio ?? [])
    keepOnly(voices, heard, voice => voice.disconnect())
    for (const track of heard) {
      if (voices.has(track)) continue
      const voice = context.createMediaStreamSource(new MediaStream([track]))
      voice.connect(output)
      voices.set(track, voice)
    }
  }

  const picture = createPicture(() => {
    const mix = read()
    listen(mix)
    return mix
  })
  return {
    stream: new MediaStream([picture.track, ...output.stream.getAudioTracks()]),
    /** Browsers give no sound before the person has touched the page. */
    async resume() {
      const late = AbortSignal.timeout(SILENCE_MS)
      const isLate = new Promise<never>((_, reject) =>
        late.addEventListener('abort', () => reject(late.reason as Error)),
      )
      await Promise.race([context.resume(), isLate])
    },
    close() {
      picture.close()
      keepOnly(voices, [], voice => voice.disconnect())
      void context.close()
    },
  }
}
