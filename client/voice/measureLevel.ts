/** Speech is far from as loud as a sound can be. */
const GAIN = 5

/** How loud a microphone is right now, from 0 to 1. */
export function measureLevel(stream: MediaStream) {
  const context = new AudioContext()
  const analyser = context.createAnalyser()
  const samples = new Float32Array((analyser.fftSize = 1024))
  context.createMediaStreamSource(stream).connect(analyser)
  return {
    level() {
      analyser.getFloatTimeDomainData(samples)
      let sum = 0
      for (const sample of samples) sum += sample * sample
      return Math.min(1, GAIN * Math.sqrt(sum / samples.length))
    },
    close: () => void context.close().catch(() => {}),
  }
}
