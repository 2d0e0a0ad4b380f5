import { activeOrlekVoiceOutputs, onOrlekVoiceOutput } from '#client/assistant/shared/orlekVoiceOutputCapture.ts'

interface Sources {
  /** What the browser has shared with the picture. */
  screen: MediaStreamTrack[]
  microphone: MediaStreamTrack[]
  /** The assistant speaks in this page, and nothing else brings its voice along. */
  hasAssistant: boolean
}

/** Mixes all that is to be heard into one track, or none if there is nothing. Answers how loud the microphone is, too. */
export async function mixSound({ screen, microphone, hasAssistant }: Sources) {
  if (!screen.length && !microphone.length && !hasAssistant) return
  const context = new AudioContext()
  const output = context.createMediaStreamDestination()
  const connect = (stream: MediaStream) => {
    const source = context.createMediaStreamSource(stream)
    source.connect(output)
    return source
  }
  if (screen.length) connect(new MediaStream(screen))
  const meter = context.createAnalyser()
  meter.fftSize = 256
  if (microphone.length) connect(new MediaStream(microphone)).connect(meter)

  const heard = new Set<MediaStream>()
  function addVoice(stream: MediaStream) {
    const isLive = stream.getAudioTracks().some(({ readyState }) => readyState === 'live')
    if (heard.has(stream) || !isLive || context.state === 'closed') return
    try {
      connect(stream)
      heard.add(stream)
    } catch (error) {
      console.warn('Orlek voice could not be added to the screen recording', error)
    }
  }
  const stopListening = hasAssistant ? onOrlekVoiceOutput(addVoice) : () => {}
  if (hasAssistant) for (const stream of activeOrlekVoiceOutputs()) addVoice(stream)

  function close() {
    stopListening()
    void context.close()
  }
  await context.resume()
  if (context.state !== 'running') {
    close()
    throw new Error('The sound can not be mixed in this browser.')
  }
  const samples = new Uint8Array(meter.fftSize)
  return {
    track: output.stream.getAudioTracks()[0]!,
    /** From 0 to 1. */
    readLevel() {
      meter.getByteTimeDomainData(samples)
      return Math.min(1, Math.max(...samples.map(sample => Math.abs(sample - 128))) / 64)
    },
    close,
  }
}
