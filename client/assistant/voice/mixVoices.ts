/** One sound out of all that is heard. Who comes later is mixed in, and who has left drops out. */
export function mixVoices() {
  const context = new AudioContext()
  const output = context.createMediaStreamDestination()
  const voices = new Map<MediaStreamTrack, () => void>()

  return {
    stream: output.stream,
    resume: () => context.resume(),
    sync(tracks: readonly MediaStreamTrack[]) {
      for (const [track, end] of voices) {
        if (tracks.includes(track) && track.readyState === 'live') continue
        end()
        voices.delete(track)
      }
      for (const track of tracks) {
        if (voices.has(track) || track.readyState !== 'live') continue
        const stream = new MediaStream([track])
        const voice = context.createMediaStreamSource(stream)
        voice.connect(output)
        // Browsers take in only what they play.
        const player = new Audio()
        player.muted = true
        player.srcObject = stream
        void player.play().catch(() => {})
        voices.set(track, () => {
          voice.disconnect()
          player.srcObject = null
        })
      }
    },
    close() {
      for (const end of voices.values()) end()
      void context.close().catch(() => {})
    },
  }
}
export type VoiceMix = ReturnType<typeof mixVoices>
