/*
 * Runs one spoken conversation over WebRTC: sound travels as media tracks, while events travel as
 * JSON over a data channel beside them. The start function takes the microphone or mixes the given
 * voices, exchanges an offer for an answer through connect, and then lets the events in heard
 * drive the rest. Those events change one snapshot, which subscribers read, and pass finished
 * turns to save and tool calls to handleVoiceToolCall. Each start has its own isOver, checked
 * after a wait because stop may have come in between. Only one conversation runs at a time, held
 * in current.
 */
import { createUtteranceTracker } from '#client/assistant/voice/createUtteranceTracker.ts'
import '#client/assistant/voice/copy.ts'
import {
  handleVoiceToolCall,
  describeConfirmation,
  type VoiceCall,
  type VoiceLine,
} from '#client/assistant/voice/handleVoiceToolCall.ts'
import { mixVoices, type VoiceMix } from '#client/assistant/voice/mixVoices.ts'
import { createListeners } from '#client/core/createListeners.ts'
import type { AssistantProposal, AssistantRun } from '#common/assistant/runs.ts'

type VoiceState = 'idle' | 'connecting' | 'listening' | 'thinking' | 'speaking'

export interface SpokenTurn {
  /** assistant, or who is heard: "user" alone with it, "participant" in a meeting. */
  speaker: string
  text: string
}

export interface KeptTurn extends SpokenTurn {
  /** The same words have the same one, however often they are sent. */
  id: string
  /**
   * Both times are ISO strings. Where no speech event told of the turn, as with the assistant's
   * own words, both are the moment of keeping.
   */
  startedAt: string
  endedAt: string
}

export interface VoiceConversationOptions {
  /** Hands the offer of this browser to the voice, and brings its answer. */
  connect: (sdp: string) => Promise<{ sdp: string }>
  /** Has the assistant work on what somebody has said. */
  run?: (instruction: string) => Promise<AssistantRun>
  /** Keeps what was said. */
  save?: (turn: KeptTurn) => Promise<unknown>
  /** What is heard instead of the microphone. Others may come later: see `hear`. */
  voices?: readonly MediaStreamTrack[]
  /** Only writes down what is said. */
  listenOnly?: boolean
  /** Off where it is heard by another way. */
  playOutputLocally?: boolean
  transcriptSpeaker?: string
  /** Without it, only the words of the assistant are kept. */
  captureInputTranscript?: boolean
  /** The first words that it gets, and for how long it waits before. */
  initialPrompt?: string
  initialPromptDelayMs?: number
}

export interface VoiceSnapshot {
  state: VoiceState
  /** In English, as the table of texts has it. */
  error: string
  /** What is being said. */
  liveTurn: SpokenTurn | null
  outputStream: MediaStream | null
}

interface VoiceEvent extends VoiceCall {
  type: string
  item_id?: string
  delta?: string
  transcript?: string
  response?: { id?: string }
  error?: { code?: string; message?: string }
  item?: VoiceCall['item'] & { type?: string }
}

/**
 * How often in a row a waiting answer is asked for again. The count goes back to zero as soon as
 * an answer begins.
 */
const MOST_ATTEMPTS = 8
/** What a model makes of noise. Nobody here speaks these. */
const FOREIGN = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}]/u

/** How a model may write the name of the assistant that it hears. */
const NAME = /\bor+l[aei]c?k\b|اُ?و?رلِ?ی?ک/iu

const CONNECTION_ENDED = 'The Orlek connection ended. Start listening again to reconnect.'

/**
 * Turns whatever made the start fail into one sentence for the snapshot. A refused microphone is
 * known by the name of the browser's error, a failed connect by the code in the server's response,
 * and anything else gets the general sentence.
 */
function explainFailure(error: unknown) {
  const { name = '', response } = error as { name?: string; response?: { data?: { code?: string; message?: string } } }
  if (['NotAllowedError', 'SecurityError'].includes(name))
    return 'Microphone access is required for Orlek voice. Enable it in your browser settings and try again.'
  const { code, message } = response?.data ?? {}
  // The server's own sentence is shown as it came, so this code has to arrive with a message.
  if (code === 'NO_MODEL') return message!
  if (code === 'MODEL_FAILED') return 'Orlek could not reach the voice service after retrying. Please try again.'
  return 'Orlek could not start voice mode. Please try again.'
}

/**
 * One spoken conversation with the assistant, over a direct connection to a voice model. `stop` ends all of it at once,
 * whatever is on its way.
 */
export function createVoiceConversation() {
  const listeners = createListeners()
  // Belongs to all conversations together, so a save that is under way when one stops can still be
  // waited for.
  const saves = new Set<Promise<unknown>>()
  let snapshot: VoiceSnapshot = { state: 'idle', error: '', liveTurn: null, outputStream: null }
  let current: {
    end: () => void
    hear: (tracks: readonly MediaStreamTrack[]) => void
    say: (text: string) => void
  } | null = null

  function show(next: Partial<VoiceSnapshot>) {
    // A new object for each change, so subscribers can tell by identity that something is
    // different.
    snapshot = { ...snapshot, ...next }
    listeners.tell()
  }

  function stop() {
    // Ends the connection before the snapshot is cleared. The clearing wipes the error too, so a
    // caller with something to report shows it after stop.
    current?.end()
    current = null
    show({ state: 'idle', error: '', liveTurn: null, outputStream: null })
  }

  async function start(options: VoiceConversationOptions) {
    if (current) return
    const { listenOnly = false, transcriptSpeaker = 'user', captureInputTranscript = true, voices } = options
    // An empty list counts as a meeting too: people may join later through hear.
    const isMeeting = !!voices
    const utterances = createUtteranceTracker()
    // When speech began and ended, by item. The transcript comes later, and keep takes the times
    // out again.
    const captured = new Map<string, { start?: string; end?: string }>()
    const answeredCalls = new Set<string>()
    const session = crypto.randomUUID()
    let isOver = false
    let mix: VoiceMix | undefined
    let input: MediaStream | undefined
    let pc: RTCPeerConnection | undefined
    let channel: RTCDataChannel | undefined
    let player: HTMLAudioElement | undefined
    let prompting: ReturnType<typeof setTimeout> | undefined
    let retrying: ReturnType<typeof setTimeout> | undefined
    let isResponding = false
    let isQueued = false
    let attempts = 0

    const mine = {
      // Sets isOver before anything is closed, so the close handler of the channel does not take
      // this for a lost connection. Resetting the utterances frees tool calls that still wait for
      // words; they find the channel closed and send nothing.
      end() {
        isOver = true
        clearTimeout(prompting)
        clearTimeout(retrying)
        channel?.close()
        pc?.close()
        for (const track of input?.getTracks() ?? []) track.stop()
        mix?.close()
        if (player) {
          player.pause()
          player.srcObject = null
          player.remove()
        }
        utterances.reset()
      },
      // Does nothing for a conversation by microphone, which has no mix.
      hear: (tracks: readonly MediaStreamTrack[]) => mix?.sync(tracks),
      // Only adds to what the model knows. No answer is requested, so it does not start to speak
      // because of this.
      say: (text: string) => send(message('system', text)),
    }
    // Set before the first await, so a second start finds it and returns, and stop can end a
    // conversation that is still connecting.
    current = mine
    show({ state: 'connecting', error: '', liveTurn: null })

    const isOpen = () => !isOver && channel?.readyState === 'open'
    const message = (role: 'user' | 'system', text: string) => ({
      type: 'conversation.item.create',
      item: { type: 'message', role, content: [{ type: 'input_text', text }] },
    })
    // Drops the event without a word when the channel is not open.
    function send(event: object) {
      if (isOpen()) channel!.send(JSON.stringify(event))
    }

    // The model speaks one answer at a time. Another one waits for its end.

    function requestResponse() {
      if (!isOpen()) return
      if (isResponding) {
        isQueued = true
        return
      }
      isQueued = false
      // Set before the server confirms anything, so a second request in the same moment is queued
      // and not sent.
      isResponding = true
      show({ state: 'thinking' })
      // An answer requested here may not call tools, so reading out a result cannot lead to
      // another call.
      send({ type: 'response.create', response: { tool_choice: 'none' } })
    }
    // Asks again for a queued answer after a pause of 100 to 1,200 ms. When the server keeps
    // refusing, the error handler asks for 150, 300, 600 and then 1,200 ms each time. After eight
    // tries in a row the ninth refusal gives up, returns to listening and shows that the answer
    // can only be read.
    function requestLater(delay: number) {
      clearTimeout(retrying)
      if (!isQueued) return
      if (++attempts > MOST_ATTEMPTS) {
        isQueued = isResponding = false
        const error =
          "Orlek's answer is ready above, but voice playback did not start. You can continue or switch to text."
        return show({ state: 'listening', error })
      }
      retrying = setTimeout(
        () => {
          // Another request may have been sent during the pause and have cleared the queue; asking
          // again would then make the model answer twice.
          if (!isQueued) return
          isResponding = false
          requestResponse()
        },
        Math.min(1_200, Math.max(100, delay)),
      )
    }
    function noteResponse() {
      clearTimeout(retrying)
      attempts = 0
    }

    // What is said.

    function append(speaker: string, delta = '') {
      const { liveTurn } = snapshot
      // Adds to the text of the same speaker; another speaker begins from nothing.
      const before = liveTurn?.speaker === speaker ? liveTurn.text : ''
      show({ liveTurn: { speaker, text: before + delta } })
    }
    function keep(speaker: string, said = '', itemId = '') {
      const text = said.trim()
      // Blank transcripts are not kept.
      if (!text || (speaker !== 'assistant' && !captureInputTranscript)) return
      show({ liveTurn: null })
      const { start, end } = captured.get(itemId) ?? {}
      captured.delete(itemId)
      if (!options.save) return
      const now = new Date().toISOString()
      // Stays the same when an item is sent twice, while the session part keeps items of different
      // conversations apart. Without an item id each turn counts as new.
      const id = `${session}:${itemId || crypto.randomUUID()}`
      // A failed save ends in a message and not in a rejection, and the conversation goes on.
      // Either way the promise leaves the set once it is done.
      const saving = options
        .save({ id, speaker, text, startedAt: start ?? now, endedAt: end ?? now })
        .catch(() => {
          show({ error: 'Some meeting speech could not be saved. Your visible transcript is still available.' })
        })
        .finally(() => saves.delete(saving))
      saves.add(saving)
    }
    const line: VoiceLine = {
      isOpen,
      send,
      think: () => show({ state: 'thinking' }),
      requestResponse,
      utteranceOf: utterances.forResponse,
      run: options.run!,
      answeredCalls,
    }
    // Tool calls still being worked on. The answer that made a call can be done long before its
    // result, and the state then stays at thinking.
    let working = 0
    async function answerCall(event: VoiceEvent) {
      if (listenOnly || !options.run) return
      working++
      await handleVoiceToolCall(event, line)
      working--
    }

    const now = () => new Date().toISOString()
    // What to do for each kind of event, under the newer names: response.audio.delta is looked up
    // as response.output_audio.delta. Kinds without an entry are passed over.
    const heard: Record<string, (event: VoiceEvent) => void> = {
      'input_audio_buffer.speech_started'({ item_id = '' }) {
        captured.set(item_id, { start: now() })
        utterances.start(item_id)
        // Alone with the assistant, speaking again clears the last error. In a meeting it stays,
        // or the next speaker would wipe it away.
        show({
          state: 'listening',
          liveTurn: { speaker: transcriptSpeaker, text: '' },
          ...(!isMeeting && { error: '' }),
        })
      },
      'input_audio_buffer.speech_stopped'({ item_id = '' }) {
        captured.set(item_id, { ...captured.get(item_id), end: now() })
        // In a meeting the end of a sentence does not mean that an answer is due.
        show({ state: isMeeting ? 'listening' : 'thinking' })
      },
      'response.created'({ response }) {
        // Ties the answer to the words spoken last, so that its tool calls still find them when
        // the person has begun to speak again.
        utterances.bindResponse(response?.id)
        noteResponse()
        isQueued = false
        isResponding = true
        show({ state: 'thinking' })
      },
      'conversation.item.input_audio_transcription.delta'({ delta = '' }) {
        if (FOREIGN.test(delta)) show({ liveTurn: null })
        else append(transcriptSpeaker, delta)
      },
      'conversation.item.input_audio_transcription.completed'({ item_id, transcript = '' }) {
        const isNoise = FOREIGN.test(transcript)
        // Noise completes the utterance with empty text. A tool call waiting for it then asks the
        // person to repeat, and does not act on words that nobody said.
        utterances.complete(item_id, isNoise ? '' : transcript.trim())
        if (isNoise) show({ liveTurn: null })
        else keep(transcriptSpeaker, transcript, item_id)
        // Among people it speaks only when somebody calls it.
        if (isMeeting && !listenOnly && NAME.test(transcript)) requestResponse()
      },
      'conversation.item.input_audio_transcription.failed'({ item_id }) {
        // Completes with empty text, so a waiting tool call need not sit out its whole patience.
        utterances.complete(item_id)
        if (isMeeting) show({ error: 'Some meeting speech could not be transcribed. Capture needs attention.' })
      },
      'response.output_audio_transcript.delta'({ delta }) {
        noteResponse()
        append('assistant', delta)
        show({ state: 'speaking' })
      },
      'response.output_audio.delta'() {
        noteResponse()
        show({ state: 'speaking' })
      },
      'response.output_audio_transcript.done': ({ transcript, item_id }) => keep('assistant', transcript, item_id),
      'response.output_audio.done': () => show({ state: 'listening' }),
      'response.done'() {
        isResponding = false
        if (isQueued) requestLater(100)
        else show({ state: working ? 'thinking' : 'listening' })
      },
      'response.function_call_arguments.done': event => void answerCall(event),
      'response.output_item.done'(event) {
        // Other finished items, such as spoken messages, need no work here.
        if (event.item?.type === 'function_call') void answerCall(event)
      },
      error({ error }) {
        const isTooEarly =
          error?.code === 'conversation_already_has_active_response' ||
          !!error?.message?.includes('active response in progress')
        // Cleared for every error, as later requests would otherwise only be queued. A refusal for
        // being too early keeps the request waiting; another error drops it.
        isResponding = false
        isQueued = isTooEarly
        if (isTooEarly) return requestLater(150 * 2 ** Math.min(attempts, 3))
        clearTimeout(retrying)
        show({ error: 'Orlek voice returned an error. Please try again.' })
      },
    }

    function hear({ data }: MessageEvent) {
      if (isOver) return
      try {
        const event = JSON.parse(String(data)) as VoiceEvent
        // Older models call their voice "audio", newer ones "output_audio".
        heard[event.type.replace(/^response\.audio/, 'response.output_audio')]?.(event)
      } catch (error) {
        // A message that is not JSON is ignored, while errors from the handlers go on.
        if (!(error instanceof SyntaxError)) throw error
      }
    }

    try {
      if (voices) {
        mix = mixVoices()
        mix.sync(voices)
        void mix.resume().catch(() => {}) // not before the person has touched the page
        input = mix.stream
      } else {
        const audio = {
          echoCancellation: true,
          noiseSuppression: true,
          autoGainControl: true,
          channelCount: { ideal: 1 },
        }
        const microphone = await navigator.mediaDevices.getUserMedia({ audio })
        // The person may stop while the browser still asks for permission. The end function had no
        // input to stop then, so the microphone is released here.
        if (isOver) return microphone.getTracks().forEach(track => track.stop())
        input = microphone
      }

      pc = new RTCPeerConnection()
      player = document.createElement('audio')
      player.autoplay = true
      player.muted = options.playOutputLocally === false // browsers pass on only what they play
      player.ariaHidden = 'true'
      document.body.append(player)
      pc.addEventListener('track', ({ streams, track }) => {
        const outputStream = streams[0] ?? new MediaStream([track])
        player!.srcObject = outputStream
        show({ outputStream })
      })
      // Tracks and data channel are added before the offer is made, because the offer describes
      // only what the connection has by then.
      for (const track of input.getTracks()) pc.addTrack(track, input)

      channel = pc.createDataChannel('oai-events')
      channel.addEventListener('message', hear)
      channel.addEventListener('open', () => {
        if (isOver) return
        show({ state: 'listening' })
        const prompt = options.initialPrompt?.trim()
        if (listenOnly || !prompt) return
        // Without a delay the prompt goes out at once. Stopping clears the timer.
        prompting = setTimeout(() => {
          send(message('user', prompt))
          requestResponse()
        }, options.initialPromptDelayMs)
      })
      channel.addEventListener('close', () => {
        if (isOver) return
        // In this order, because stop clears the error.
        stop()
        show({ error: CONNECTION_ENDED })
      })
      channel.addEventListener('error', () => {
        if (!isOver) show({ error: 'The Orlek voice connection was interrupted.' })
      })

      const offer = await pc.createOffer()
      if (isOver) return
      await pc.setLocalDescription(offer)
      if (isOver) return
      const { sdp } = await options.connect(offer.sdp!)
      if (isOver) return
      await pc.setRemoteDescription({ type: 'answer', sdp })
    } catch (error) {
      // Closing the connection under a running step can make it fail. After a stop that is
      // expected and not shown.
      if (isOver) return
      stop()
      show({ error: explainFailure(error) })
    }
  }

  return {
    subscribe: listeners.subscribe,
    getSnapshot: () => snapshot,
    start,
    stop,
    /** Who is to be heard from now on, in a meeting. */
    hear: (tracks: readonly MediaStreamTrack[]) => current?.hear(tracks),
    /** Ends when all that was said until now is kept, or has failed to be. */
    flushTranscripts: () => Promise.allSettled(saves),
    notifyProposalConfirmed: (proposal: AssistantProposal) => current?.say(describeConfirmation(proposal)),
  }
}
export type VoiceConversation = ReturnType<typeof createVoiceConversation>
