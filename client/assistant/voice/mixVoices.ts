/** One sound out of all that is heard. Who comes later is mixed in, and who has left drops out. */
export function mixVoices() {
  const context = new AudioContext()
  const output = context.createMediaStreamDestination()
  const voices = new Map<MediaStreamTrack, MediaStreamAudioSourceNode>()

  return {
    stream: output.stream,
    resume: () => context.resume(),
    sync(tracks: readonly MediaStreamTrack[]) {
      for (const [track, voice] of voices) {
        if (tracks.includes(track) && track.readyState === 'live') continue
        voice.disconnect()
        voices.delete(track)
      }
      for (const track of tracks) {
        if (voices.has(track) || track.readyState !== 'live') continue
        const voice = context.createMediaStreamSource(new MediaStream([track]))
        voice.connect(output)
        voices.set(track, voice)
      }
    },
    close() {
      for (const voice of voices.values()) voice.disconnect()
      void context.close().catch(() => {})
    },
  }
}
export type VoiceMix = ReturnType<typeof mixVoices>
