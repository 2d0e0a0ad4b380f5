/** A block of sound, as small whole numbers. */
interface Part {
  samples: Int16Array
  isSpeech: boolean
}

export interface Phrase {
  pcm: ArrayBuffer
  /** Of its first sample, in seconds of the clock of the sound. */
  start: number
}

// All in seconds.
const LEAST_SPEECH = 0.064
const LEAST_PHRASE = 0.1
/** Whoever has been quiet for so long lets others speak. */
const QUIET = 0.16
const LEAD = 0.22
/** This pause ends a phrase: a shorter one if it is long already, and the shortest while somebody else speaks. */
const [PAUSE, PAUSE_IN_LONG, PAUSE_BETWEEN] = [1.3, 0.55, 0.22]
const LONG = 16
/** From here on the latest short pause is kept in mind, in case the phrase has to be cut. */
const [LONG_ENOUGH_TO_CUT, PAUSE_TO_CUT] = [18, 0.08]
const LONGEST = 24

/** Mean squares: what counts as speech lies between these, and well above the noise around. */
const [SOFTEST, LOUDEST] = [0.0003 ** 2, 0.005 ** 2]
const ABOVE_NOISE = 9

/**
 * Cuts one voice into phrases, as they are good to be written down. `speaking` holds the cutters of all who speak right now:
 * whoever is answered has finished sooner.
 */
export function createTurnCutter(rate: number, speaking: Set<object>, send: (phrase: Phrase) => void) {
  const self = {}
  let lead: Part[] = []
  let parts: Part[] = []
  let frames = 0
  let silent = 0
  let startFrame = 0
  /** So many parts go if the phrase has to be cut. */
  let cut = 0
  let voiced = 0
  const noise = { now: Infinity, before: Infinity, frames: 0 }

  const sizeOf = (some: Part[]) => some.reduce((sum, { samples }) => sum + samples.length, 0)

  function isSpeech(samples: Float32Array) {
    const energy = samples.reduce((sum, sample) => sum + sample * sample, 0) / samples.length
    noise.now = Math.min(noise.now, energy)
    const floor = Math.min(noise.now, noise.before)
    noise.frames += samples.length
    if (noise.frames >= rate) Object.assign(noise, { now: Infinity, before: noise.now, frames: 0 })
    return energy >= Math.min(Math.max(floor * ABOVE_NOISE, SOFTEST), LOUDEST)
  }

  function finish(count = parts.length) {
    const taken = parts.splice(0, count)
    const size = sizeOf(taken)
    if (sizeOf(taken.filter(({ isSpeech }) => isSpeech)) >= LEAST_SPEECH * rate) {
      const pcm = new Int16Array(Math.max(size, LEAST_PHRASE * rate))
      let at = 0
      for (const { samples } of taken) {
        pcm.set(samples, at)
        at += samples.length
      }
      send({ pcm: pcm.buffer, start: startFrame / rate })
    }
    startFrame += size
    frames -= size
    if (!frames) silent = 0
    cut = 0
  }

  return {
    /** The next sound, and its place in time. None, while the microphone gives none. */
    take(sound: Float32Array | undefined, frame: number) {
      if (!sound?.length) {
        voiced = 0
        speaking.delete(self)
        return
      }
      const samples = Int16Array.from(sound, sample => Math.round(Math.max(-1, Math.min(1, sample)) * 32_767))
      const part = { samples, isSpeech: isSpeech(sound) }
      voiced = part.isSpeech ? voiced + samples.length : 0
      if (voiced >= LEAST_SPEECH * rate) speaking.add(self)

      if (!frames) {
        if (!part.isSpeech) {
          speaking.delete(self)
          lead.push(part)
          const most = Math.ceil((rate * LEAD) / samples.length)
          if (lead.length > most) lead = lead.slice(-most)
          return
        }
        parts = lead
        lead = []
        frames = sizeOf(parts)
        startFrame = frame - frames
      }
      parts.push(part)
      frames += samples.length
      silent = part.isSpeech ? 0 : silent + samples.length
      if (silent >= QUIET * rate) speaking.delete(self)

      const isAnswered = speaking.size > (speaking.has(self) ? 1 : 0)
      const pause = isAnswered ? PAUSE_BETWEEN : frames >= LONG * rate ? PAUSE_IN_LONG : PAUSE
      if (silent >= pause * rate) finish()
      else if (frames >= LONGEST * rate) finish(cut || undefined)
      else if (frames >= LONG_ENOUGH_TO_CUT * rate && silent >= PAUSE_TO_CUT * rate) cut = parts.length
    },
    stop() {
      speaking.delete(self)
      finish()
    },
  }
}
