import { createTurnCutter, type Phrase } from '#client/meetings/transcripts/capture/createTurnCutter.ts'

// Where sound is worked on there are neither pages nor workers, and the types of neither know it.
declare const currentFrame: number
declare const sampleRate: number
declare function registerProcessor(name: string, processor: new () => object): void
declare const AudioWorkletProcessor: new () => { port: MessagePort }

/** Nobody but `stopped` comes after the last phrase. */
export type TurnMessage = Phrase | { stopped: true }

const speaking = new Set<object>()

registerProcessor(
  'meeting-turn',
  class extends AudioWorkletProcessor {
    isStopped = false
    cutter = createTurnCutter(sampleRate, speaking, phrase => this.port.postMessage(phrase, [phrase.pcm]))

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
      if (!this.isStopped) this.cutter.take(input?.[0], currentFrame)
      return !this.isStopped
    }
  },
)
