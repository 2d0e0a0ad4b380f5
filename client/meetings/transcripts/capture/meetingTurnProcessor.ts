import { createReducer } from '#client/meetings/transcripts/capture/createReducer.ts'
import { createTurnCutter, type Phrase } from '#client/meetings/transcripts/capture/createTurnCutter.ts'
import { SPEECH_RATE } from '#common/transcripts/speech.ts'

// Where sound is worked on there are neither pages nor workers, and the types of neither know it.
declare const currentFrame: number
declare const sampleRate: number
declare function registerProcessor(name: string, processor: new () => object): void
declare const AudioWorkletProcessor: new () => { port: MessagePort }

/** Nobody but `stopped` comes after the last phrase. */
export type TurnMessage = Phrase | { stopped: true }

const speaking = new Set<object>()
/** So many samples are judged at once. */
const BLOCK = 128

registerProcessor(
  'meeting-turn',
  class extends AudioWorkletProcessor {
    isStopped = false
    // Some browsers take microphones only at the rate of the device.
    reduce = createReducer(sampleRate, SPEECH_RATE, BLOCK)
    cutter = createTurnCutter(SPEECH_RATE, speaking, phrase => this.port.postMessage(phrase, [phrase.pcm]))

    constructor() {
      super()
      // Whatever is said to it means that it is over.
      this.port.onmessage = () => {
        if (this.isStopped) return
        this.cutter.stop()
        this.isStopped = true
        this.port.postMessage({ stopped: true })
      }
    }
    process([input]: Float32Array[][]) {
      const sound = input?.[0]
      const frame = Math.round((currentFrame / sampleRate) * SPEECH_RATE)
      if (this.isStopped) return false
      if (!sound?.length) this.cutter.take(undefined, frame)
      else for (const block of this.reduce(sound)) this.cutter.take(block, frame)
      return true
    }
  },
)
