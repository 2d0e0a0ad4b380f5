/*
 * Takes part in a meeting as the assistant. Its voice conversation starts first, and once that has
 * an output track the room is joined with it. News of the room then feeds the others' sound back
 * to the voice and, if wanted, to one listening conversation per person. A regular heartbeat
 * reports the state and decides when to end: finish keeps the last words before its final report,
 * close gives up at once. Both set isClosing, so only the first of them takes effect.
 */
import {
  createVoiceConversation,
  type KeptTurn,
  type VoiceConversation,
} from '#client/assistant/voice/createVoiceConversation.ts'
import {
  createMeetingRepresentativeRealtimeCall,
  saveMeetingRepresentativeTranscript,
} from '#client/assistant/voice/data.ts'
import { sendHeartbeat } from '#client/assistant/voice/sendHeartbeat.ts'
import { joinAsVoice } from '#client/calls/shared/joinAsVoice.ts'
import type { MeetingWorkerJob } from '#common/assistant/voice/functions.ts'

type Room = ReturnType<typeof joinAsVoice>

interface Attending {
  job: MeetingWorkerJob
  /** Its first words, unless it has said them already. */
  greeting: string
  /** Writes down what each of the others says. Elsewhere their own browsers do. */
  writesDown?: boolean
  onNews?: () => void
  /** With an error, this browser could not go on, and another one has to. */
  onDone: (error: string) => void
}

const BEAT_MS = 5_000
const PATIENCE_MS = 35_000
/**
 * Serves twice: as the wait for last words before the end, and as the time somebody may be away
 * before their listener is dropped.
 */
const LAST_WORDS_MS = 5_000
const ALONE_MS = 90_000
const NOBODY_CAME_MS = 15 * 60_000

/** This browser speaks and hears for the assistant in a meeting, until the server, the call or a failure ends it. */
export function attendMeeting({ job, greeting, writesDown, onNews, onDone }: Attending) {
  const { worker_token, participant } = job
  const started = Date.now()
  let lastPresent = started
  let hasSeenSomebody = false
  // When the last answered heartbeat was begun. A failed one leaves it as it is, so the silence
  // adds up.
  let lastBeat = started
  let isBeating = false
  let isClosing = false
  let hasEnded = false
  let room: Room | undefined
  // By email. leaving is set while the person is absent and their conversation waits to be
  // dropped.
  const listeners = new Map<string, { conversation: VoiceConversation; leaving?: ReturnType<typeof setTimeout> }>()

  const connect = (isListening: boolean) => (sdp: string) =>
    createMeetingRepresentativeRealtimeCall({ worker_token, sdp, isListening })
  const saveAs =
    (speaker_email: string) =>
    ({ id, text, startedAt, endedAt }: KeptTurn) =>
      saveMeetingRepresentativeTranscript({
        worker_token,
        id,
        text,
        speaker_email,
        started_at: startedAt,
        ended_at: endedAt,
      })

  const others = () => room?.getSnapshot().peers.filter(({ email }) => email !== participant.email) ?? []

  const voice = createVoiceConversation()
  const stopFollowingVoice = voice.subscribe(() => {
    const [track] = voice.getSnapshot().outputStream?.getAudioTracks() ?? []
    // News comes repeatedly, but the room is entered once, and no more after the end has begun.
    if (track && !room && !isClosing) enter(track)
    onNews?.()
  })
  // The voice starts with nobody to hear and is not played here: its sound goes into the room as a
  // track, and the others' tracks come through hear.
  void voice.start({
    connect: connect(false),
    save: saveAs(participant.email),
    voices: [],
    captureInputTranscript: false,
    playOutputLocally: false,
    transcriptSpeaker: 'participant',
    initialPrompt: job.previously_joined ? '' : greeting,
    initialPromptDelayMs: 2_000,
  })

  function enter(track: MediaStreamTrack) {
    room = joinAsVoice({
      callToken: job.call_token,
      email: participant.email,
      voice: track,
      // Only noted here. The next answered heartbeat acts on it, so the end takes the same way as
      // a stop from the server.
      onEnded: () => (hasEnded = true),
    })
    room.subscribe(() => {
      voice.hear(others().flatMap(({ tracks }) => tracks.audio ?? []))
      if (writesDown) listenToEach()
      onNews?.()
    })
  }

  /** Each person is heard alone: so it is known who has said what. */
  function listenToEach() {
    if (isClosing) return
    // Somebody who is there twice under one email counts once, with the track of the later entry.
    const present = new Map(others().map(({ email, tracks }) => [email, tracks.audio]))
    for (const [email, track] of present) {
      const known = listeners.get(email)
      // Whoever is back in time keeps their conversation. Without this, the timer would still end
      // it.
      clearTimeout(known?.leaving)
      if (known) known.leaving = undefined
      if (known) known.conversation.hear(track ? [track] : [])
      else if (track) listenTo(email, track)
    }
    for (const [email, listener] of listeners)
      if (!present.has(email))
        listener.leaving ??= setTimeout(() => {
          // Removed before the flush, so whoever returns meanwhile gets a new conversation and not
          // one that is about to stop.
          listeners.delete(email)
          void listener.conversation.flushTranscripts().then(listener.conversation.stop)
        }, LAST_WORDS_MS)
  }
  function listenTo(email: string, track: MediaStreamTrack) {
    const conversation = createVoiceConversation()
    listeners.set(email, { conversation })
    void conversation.start({
      connect: connect(true),
      save: saveAs(email),
      voices: [track],
      listenOnly: true,
      playOutputLocally: false,
      transcriptSpeaker: 'participant',
    })
  }

  const conversations = () => [voice, ...[...listeners.values()].map(({ conversation }) => conversation)]
  /** A conversation that has ended needs another browser. One that has only missed something goes on. */
  const isBroken = () => conversations().some(each => each.getSnapshot().state === 'idle' && each.getSnapshot().error)
  const errorNow = () =>
    conversations()
      .map(each => each.getSnapshot().error)
      .find(Boolean) ?? ''

  async function beat() {
    // A slow answer can outlast the interval. The next beat is then left out instead of
    // overlapping.
    if (isBeating || isClosing) return
    isBeating = true
    const now = Date.now()
    if (others().length) {
      hasSeenSomebody = true
      lastPresent = now
    }
    const error = errorNow()
    const isThere =
      room?.getSnapshot().status === 'ready' && !['idle', 'connecting'].includes(voice.getSnapshot().state)
    // Once somebody was there, 90 seconds alone are enough; before that it is 15 minutes.
    // finishEmpty only tells the server: this browser goes on until the answer says stop.
    const patience = hasSeenSomebody ? ALONE_MS : NOBODY_CAME_MS
    try {
      const { stop } = await sendHeartbeat(worker_token, {
        state: isBroken() ? 'RECONNECTING' : isThere ? 'LISTENING' : 'JOINING',
        error,
        finishEmpty: !others().length && now - lastPresent > patience,
      })
      lastBeat = now
      // Without a maximum, or with 0, there is no limit.
      const isWornOut = !!job.maximum_duration_ms && now - started > job.maximum_duration_ms
      // An end for good comes before a handover: if the call is over and the voice is broken too,
      // no other browser is asked for.
      if (stop || hasEnded) void finish({ finished: true, error })
      else if (isBroken() || isWornOut) void finish({ release: true, error })
    } catch (failure) {
      // With a beat every 5 seconds, a server silent from the start is given up at 40 seconds,
      // since 35 is not yet more than the limit.
      if (now - lastBeat > PATIENCE_MS) void finish({ release: true, error: (failure as Error).message })
    }
    isBeating = false
  }
  const beating = setInterval(() => void beat(), BEAT_MS)

  async function finish(report: { error: string; finished?: boolean; release?: boolean }) {
    if (isClosing) return
    isClosing = true
    clearInterval(beating)
    // The room is left first, so that the assistant is gone at once. Its conversations stay open a
    // little longer for what was said last.
    room?.close()
    onNews?.()
    await new Promise(resolve => setTimeout(resolve, LAST_WORDS_MS))
    await Promise.all(conversations().map(each => each.flushTranscripts()))
    end()
    const state = report.release ? 'RECONNECTING' : undefined
    const error = report.error || (report.release ? 'Meeting connection rotated; reconnecting.' : '')
    // Sent after the transcripts are flushed. If it fails, onDone is still called.
    await sendHeartbeat(worker_token, { ...report, state, error }).catch(() => {})
    // Gets the error without the replacement text, so a planned change of browser does not look
    // like a failure.
    onDone(report.error)
  }
  function end() {
    stopFollowingVoice()
    // A pending timer would otherwise flush and stop a conversation that is stopped here already.
    for (const { leaving } of listeners.values()) clearTimeout(leaving)
    for (const each of conversations()) each.stop()
  }

  return {
    getStatus: () => (isClosing ? ('closing' as const) : (room?.getSnapshot().status ?? 'connecting')),
    /** Leaves it to others at once. */
    close() {
      if (isClosing) return
      // Unlike finish, this neither waits for last words nor calls onDone.
      isClosing = true
      clearInterval(beating)
      room?.close()
      end()
      void sendHeartbeat(worker_token, { release: true, state: 'RECONNECTING' }).catch(() => {})
    },
  }
}
