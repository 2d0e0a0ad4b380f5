import type { TurnMessage } from '#client/meetings/transcripts/capture/meetingTurnProcessor.ts'
// oxlint-disable-next-line import/default -- the build makes the file that this address names
import processor from '#client/meetings/transcripts/capture/meetingTurnProcessor.ts?worker&url'
import { SPEECH_RATE } from '#common/transcripts/speech.ts'

/** What somebody has said in one go. */
export interface CapturedTurn {
  turnId: string
  /** What it goes on from. */
  previousTurnId?: string
  /** When it began. */
  capturedAt: number
  audio: ArrayBuffer
  /** Lets this device send it. */
  grant: string
}

interface TurnCaptureOptions {
  /** Answers a grant for what this person says. */
  authorize: (email: string) => Promise<string>
  onTurn: (turn: CapturedTurn) => void
  onError: (error: unknown) => void
  /** This browser can not listen at all. */
  onUnable: (error: unknown) => void
}

interface Entry {
  track: MediaStreamTrack
  stop: () => void
}

const LONG_TURN_MS = 5_000
/** A short answer goes on from what its speaker has said at length, if that is not long ago. */
const [SHORT_TURN_MS, ANSWER_WITHIN_MS] = [4_000, 90_000]
const LAST_WORDS_MS = 2_000

/** Chooses what a turn goes on from: a long one of the same person, or just their last. */
export function createTurnChain() {
  let last: string | undefined
  let long: { id: string; end: number } | undefined
  return (id: string, start: number, lengthMs: number) => {
    const isAnswer = long && lengthMs <= SHORT_TURN_MS && start - long.end <= ANSWER_WITHIN_MS
    const previous = isAnswer ? long!.id : last
    last = id
    if (lengthMs >= LONG_TURN_MS) long = { id, end: start + lengthMs }
    return previous
  }
}

/** Listens to everybody in a call, each by themselves, and hands on what they say turn by turn. */
export function createTurnCapture({ authorize, onTurn, onError, onUnable }: TurnCaptureOptions) {
  const context = new AudioContext()
  const ready = context.audioWorklet.addModule(processor)
  ready.catch(onUnable)
  const entries = new Map<string, Entry>()
  let listening = 0
  let isClosed = false
  // Browsers give no sound before the person has touched the page.
  const resume = () => void context.resume().catch(onError)
  resume()
  document.addEventListener('pointerdown', resume)
  const closeIfDone = () => isClosed && !listening && context.state !== 'closed' && void context.close()

  function listen(email: string, track: MediaStreamTrack): Entry {
    let granted: Promise<string> | undefined
    function ask() {
      granted ??= authorize(email).catch((error: unknown) => {
        granted = undefined // the next turn asks again
        throw error
      })
      return granted
    }
    const chain = createTurnChain()
    function hear({ pcm, start }: Extract<TurnMessage, { pcm: ArrayBuffer }>) {
      const turnId = crypto.randomUUID()
      const capturedAt = Math.round(Date.now() - (context.currentTime - start) * 1000)
      const lengthMs = (pcm.byteLength / 2 / SPEECH_RATE) * 1000
      const previousTurnId = chain(turnId, capturedAt, lengthMs)
      ask().then(grant => onTurn({ turnId, previousTurnId, capturedAt, audio: pcm, grant }), onError)
    }

    let isStopped = false
    let stop = () => {}
    async function start() {
      await ready
      if (isStopped) return
      ask().catch(onError)
      const node = new AudioWorkletNode(context, 'meeting-turn', {
        numberOfInputs: 1,
        channelCount: 1,
        channelCountMode: 'explicit',
      })
      const source = context.createMediaStreamSource(new MediaStream([track]))
      source.connect(node).connect(context.destination)
      listening++
      let isOver = false
      function end() {
        if (isOver) return
        isOver = true
        clearTimeout(timer)
        node.disconnect()
        node.port.close()
        listening--
        closeIfDone()
      }
      let timer: ReturnType<typeof setTimeout> | undefined
      node.port.onmessage = ({ data }: MessageEvent<TurnMessage>) => ('stopped' in data ? end() : hear(data))
      stop = () => {
        source.disconnect()
        node.port.postMessage({ stop: true })
        timer = setTimeout(end, LAST_WORDS_MS)
      }
    }
    start().catch(onUnable)
    return {
      track,
      stop: () => {
        isStopped = true
        stop()
      },
    }
  }

  /** Listens to these from now on, by e-mail, and to nobody else. Who has muted themselves is not heard. */
  function sync(people: readonly (readonly [email: string, track: MediaStreamTrack | null])[]) {
    if (isClosed) return
    const wanted = new Map(people.filter(([, track]) => track?.readyState === 'live' && track.enabled))
    for (const [email, { track, stop }] of entries)
      if (wanted.get(email) !== track) {
        entries.delete(email)
        stop()
      }
    for (const [email, track] of wanted) if (!entries.has(email)) entries.set(email, listen(email, track!))
  }
  return {
    sync,
    close() {
      sync([])
      isClosed = true
      document.removeEventListener('pointerdown', resume)
      closeIfDone()
    },
  }
}
