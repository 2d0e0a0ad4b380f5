/*
 * Checks attendMeeting against a fake clock, with the voice conversation, the room and the
 * heartbeat replaced. The tests change the shared voices, room and answer, let time pass, and read
 * what was reported and which voices were flushed or stopped. Beats come every 5 seconds and the
 * farewell takes another 5, so the waiting times in the tests are sums of these.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { attendMeeting } from '#client/assistant/voice/attendMeeting.ts'
import type { MeetingWorkerJob } from '#common/assistant/voice/functions.ts'

// Voices, the room and the server are of the test: what counts is when this browser goes on, hands over or leaves.

const voices: { state: string; error: string; keeps: string[]; hears: number }[] = []
/**
 * tell is replaced once attendMeeting subscribes to the room, so isIn reaches it only after
 * attend.
 */
const room = { peers: [] as { email: string; tracks: { audio: object | null } }[], isOpen: false, tell: () => {} }
const reports: Record<string, unknown>[] = []
let answer: () => { stop: boolean }

// Each conversation adds a record to voices. The assistant's own is voices[0], and those for
// single people follow in the order in which they are heard. Snapshots copy the record when asked,
// so a changed state or error counts at the next beat.
vi.mock('#client/assistant/voice/createVoiceConversation.ts', () => ({
  createVoiceConversation() {
    const voice = { state: 'listening', error: '', keeps: [] as string[], hears: 0 }
    voices.push(voice)
    const outputStream = { getAudioTracks: () => [{}] }
    return {
      subscribe(listener: () => void) {
        queueMicrotask(listener)
        return () => {}
      },
      getSnapshot: () => ({ ...voice, outputStream }),
      start: async () => {},
      hear: (tracks: unknown[]) => (voice.hears = tracks.length),
      flushTranscripts: async () => voice.keeps.push('flushed'),
      stop: () => voice.keeps.push('stopped'),
    }
  },
}))
vi.mock('#client/calls/shared/joinAsVoice.ts', () => ({
  joinAsVoice() {
    room.isOpen = true
    return {
      getSnapshot: () => ({ peers: room.peers, status: 'ready' }),
      subscribe: (listener: () => void) => (room.tell = listener),
      close: () => (room.isOpen = false),
    }
  },
}))
// The report is kept before the answer is given, so a beat that then fails still appears in
// reports.
vi.mock('#client/assistant/voice/sendHeartbeat.ts', () => ({
  async sendHeartbeat(_: string, report: Record<string, unknown>) {
    reports.push(report)
    return answer()
  },
}))

const job: MeetingWorkerJob = {
  job_id: 'job',
  call_id: 'call',
  meeting_id: 'meeting',
  worker_token: 'token',
  call_token: 'token',
  participant: { email: 'orlek', name: 'Orlek' },
  previously_joined: false,
}
/**
 * The asynchronous form also lets promises settle between timers, which the awaited steps of a
 * beat need.
 */
const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1_000)
const isIn = (...emails: string[]) => {
  room.peers = emails.map(email => ({ email, tracks: { audio: {} } }))
  room.tell()
}
let onDone: (error: string) => void

beforeEach(() => {
  vi.useFakeTimers()
  // Emptied in place, because the replaced modules hold these same arrays.
  for (const list of [voices, reports]) list.length = 0
  room.peers = []
  answer = () => ({ stop: false })
  onDone = vi.fn<(error: string) => void>()
  return () => vi.useRealTimers()
})
async function attend(more: Partial<MeetingWorkerJob> = {}) {
  const attending = attendMeeting({ job: { ...job, ...more }, greeting: 'Hello', writesDown: true, onDone })
  // No time passes, but the queued news of the voice arrives, and with it the room is entered.
  await seconds(0)
  return attending
}

test('it leaves at once when it is sent away, and its last words are kept', async () => {
  await attend()
  answer = () => ({ stop: true })
  await seconds(5)
  // The beat at 5 seconds has closed the room, while the last words are still awaited.
  expect([room.isOpen, voices[0]!.keeps]).toEqual([false, []])
  await seconds(5)
  expect(voices[0]!.keeps).toEqual(['flushed', 'stopped'])
  expect(reports.at(-1)).toMatchObject({ finished: true })
  expect(onDone).toHaveBeenCalledExactlyOnceWith('')
})

test('another browser goes on when the voice is lost, and not for a single sentence', async () => {
  await attend()
  voices[0]!.error = 'A sentence is missing'
  await seconds(5)
  expect(reports.at(-1)).toMatchObject({ state: 'LISTENING', error: 'A sentence is missing' })
  Object.assign(voices[0]!, { state: 'idle', error: 'The line is cut' })
  // The beat after 5 seconds finds the voice broken, and the last report follows 5 seconds later.
  await seconds(10)
  expect(reports.at(-1)).toMatchObject({ release: true, error: 'The line is cut' })
  expect(onDone).toHaveBeenCalledWith('The line is cut')
})

test('a server that does not answer for half a minute changes nothing, and then another browser goes on', async () => {
  await attend()
  answer = () => {
    throw new Error('Worker heartbeat failed (502)')
  }
  // At 35 seconds the limit is reached but not passed. The beat at 40 gives up, and its last
  // report comes at 45.
  await seconds(35)
  expect(room.isOpen).toBe(true)
  await seconds(10)
  expect([room.isOpen, reports.at(-1)]).toMatchObject([false, { release: true }])
})

test('where nobody comes it waits longer than where everybody has left', async () => {
  const isEmpty = () => reports.at(-1)!.finishEmpty
  await attend()
  await seconds(14 * 60)
  expect(isEmpty()).toBe(false)
  // The assistant's own entry does not count as somebody being there.
  isIn('ada@example.com', 'orlek')
  await seconds(60)
  isIn()
  // Somebody was last seen at the beat just before, so 85 seconds are still within the 90. The
  // beat at 95 is the first one past them.
  await seconds(85)
  expect(isEmpty()).toBe(false)
  await seconds(15)
  expect(isEmpty()).toBe(true)
})

test('each person is heard alone, also after a short absence', async () => {
  await attend()
  isIn('ada@example.com', 'bea@example.com')
  // One voice for the assistant and one for each of the two people.
  expect(voices).toHaveLength(3)
  isIn('ada@example.com')
  // Three seconds are less than the 5 after which a listener is dropped, so the same conversation
  // goes on.
  await seconds(3)
  isIn('ada@example.com', 'bea@example.com')
  await seconds(10)
  expect([voices.length, voices[2]!.keeps]).toEqual([3, []])
  isIn('ada@example.com')
  await seconds(6)
  expect(voices[2]!.keeps).toEqual(['flushed', 'stopped'])
})

test('after its time it makes way for a fresh browser, without an error', async () => {
  await attend({ maximum_duration_ms: 60_000 })
  // The beat at 60 seconds is not yet past the limit. The one at 65 is, and the last report comes
  // at 70.
  await seconds(75)
  expect(reports.at(-1)).toMatchObject({ release: true, error: 'Meeting connection rotated; reconnecting.' })
  expect(onDone).toHaveBeenCalledWith('')
})
