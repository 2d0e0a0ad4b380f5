import { beforeEach, expect, test, vi } from 'vitest'
import {
  createVoiceConversation,
  type VoiceConversationOptions,
} from '#client/assistant/voice/createVoiceConversation.ts'
import { withPersianTaskWord } from '#client/assistant/voice/handleVoiceToolCall.ts'
import type { AssistantRun } from '#common/assistant/runs.ts'

// A connection whose other end is the test: it says what a voice model would, and reads what that would hear.

class Channel extends EventTarget {
  readyState = 'connecting'
  sent: { type: string; item?: { output?: string; role?: string; content?: { text: string }[] } }[] = []
  send(text: string) {
    this.sent.push(JSON.parse(text))
  }
  open() {
    this.readyState = 'open'
    this.dispatchEvent(new Event('open'))
  }
  close() {
    this.readyState = 'closed'
    this.dispatchEvent(new Event('close'))
  }
  hear(type: string, event = {}) {
    this.dispatchEvent(new MessageEvent('message', { data: JSON.stringify({ type, ...event }) }))
  }
}
let channel: Channel
const microphone = { stop: vi.fn<() => void>() }

beforeEach(() => {
  vi.useFakeTimers()
  channel = new Channel()
  vi.stubGlobal(
    'RTCPeerConnection',
    class extends EventTarget {
      addTrack() {}
      createDataChannel = () => channel
      createOffer = async () => ({ type: 'offer', sdp: 'v=0 ours' })
      setLocalDescription = async () => {}
      setRemoteDescription = async () => {}
      close() {}
    },
  )
  const getUserMedia = async () => ({ getTracks: () => [microphone] })
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { mediaDevices: { getUserMedia } }))
  return () => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  }
})

async function talk(options: Partial<VoiceConversationOptions> = {}) {
  const conversation = createVoiceConversation()
  void conversation.start({ connect: async () => ({ sdp: 'v=0 theirs' }), playOutputLocally: false, ...options })
  await vi.advanceTimersByTimeAsync(0)
  channel.open()
  return conversation
}
const ofType = (type: string) => channel.sent.filter(event => event.type === type)
const outputs = () => ofType('conversation.item.create').map(({ item }) => JSON.parse(item!.output!))

function say(transcript: string, item_id = 'first') {
  channel.hear('input_audio_buffer.speech_started', { item_id })
  channel.hear('input_audio_buffer.speech_stopped', { item_id })
  channel.hear('response.created', { response: { id: `answer to ${item_id}` } })
  channel.hear('conversation.item.input_audio_transcription.completed', { item_id, transcript })
}
const callFor = (call_id: string, name = 'ask_orlek', item_id = 'first') =>
  channel.hear('response.function_call_arguments.done', { call_id, name, response_id: `answer to ${item_id}` })

const answer: AssistantRun = { run: { id: 'run' }, result: { answer: 'Two tasks are late.' } }
const proposing = (type: string): AssistantRun => ({
  ...answer,
  proposal: {
    id: 'proposal',
    status: 'PENDING',
    actions: [{ type, category: 'tasks', title: 'That', payload: {} }],
  },
})

test('the assistant works once on the words of the person, however often the model asks, and is heard once', async () => {
  const run = vi.fn<(words: string) => Promise<AssistantRun>>(async () => answer)
  await talk({ run })
  say('What is late?')
  for (const id of ['one', 'one', 'two']) callFor(id)
  await vi.advanceTimersByTimeAsync(0)
  expect(run.mock.calls).toEqual([['What is late?']])
  expect(outputs().map(({ answer }) => answer)).toEqual(['Two tasks are late.', 'Two tasks are late.'])
  expect(ofType('response.create')).toEqual([]) // the model still speaks
  channel.hear('response.done')
  await vi.advanceTimersByTimeAsync(100)
  expect(ofType('response.create')).toHaveLength(1)
})

test.each([
  ['create_task', false, /ask for confirmation of that NEW proposal/],
  ['delete_task', true, /must be confirmed with the on-screen button/],
])('what would %s is put to the person', async (type, byTouch, guidance) => {
  await talk({ run: async () => proposing(type) })
  say('Please do')
  callFor('one')
  await vi.advanceTimersByTimeAsync(0)
  expect(outputs()).toEqual([
    expect.objectContaining({
      proposal_id: 'proposal',
      requires_confirmation: true,
      requires_touch_confirmation: byTouch,
      guidance: expect.stringMatching(guidance),
    }),
  ])
})

test('without the words of the person nothing is done in their name', async () => {
  const run = vi.fn<(words: string) => Promise<AssistantRun>>(async () => answer)
  await talk({ run })
  channel.hear('input_audio_buffer.speech_started', { item_id: 'first' })
  callFor('late', 'confirm_orlek_action')
  await vi.advanceTimersByTimeAsync(5_000)
  say('ありがとう', 'noise')
  callFor('noise', 'ask_orlek', 'noise')
  await vi.advanceTimersByTimeAsync(0)
  expect(run).not.toHaveBeenCalled()
  expect(outputs().map(({ error_code }) => error_code)).toEqual(Array(2).fill('ririda_transcript_unavailable'))
})

test('what was agreed to and could not be done is not put to the person again', async () => {
  const { proposal } = proposing('create_task')
  await talk({ run: async () => ({ ...answer, confirmed_proposal: { ...proposal!, status: 'FAILED' } }) })
  say('Yes')
  callFor('one', 'confirm_orlek_action')
  await vi.advanceTimersByTimeAsync(0)
  expect(outputs()).toEqual([
    expect.objectContaining({ proposal_status: 'FAILED', guidance: expect.stringMatching(/never claim/) }),
  ])
})

test('an answer that the model is not ready for is asked for again, and not for ever', async () => {
  const conversation = await talk({ initialPrompt: 'Hello', initialPromptDelayMs: 50 })
  await vi.advanceTimersByTimeAsync(50)
  const waits = [150, 300, 600, 1200, 1200, 1200, 1200, 1200]
  for (const [index, wait] of waits.entries()) {
    expect(ofType('response.create')).toHaveLength(index + 1)
    channel.hear('error', { error: { code: 'conversation_already_has_active_response' } })
    await vi.advanceTimersByTimeAsync(wait - 1)
    expect(ofType('response.create')).toHaveLength(index + 1)
    await vi.advanceTimersByTimeAsync(1)
  }
  channel.hear('error', { error: { code: 'conversation_already_has_active_response' } })
  await vi.advanceTimersByTimeAsync(5_000)
  expect(ofType('response.create')).toHaveLength(9)
  expect(conversation.getSnapshot()).toMatchObject({ state: 'listening', error: /did not start/ })
})

test.each([
  ['What do you think, Orlek?', true],
  ['اورلک، نظر تو چیست؟', true],
  ['We order rope on Friday.', false],
  ['در این کار لک نیست', false],
])('in a meeting it speaks when somebody calls it: "%s"', async (words, speaks) => {
  vi.stubGlobal(
    'AudioContext',
    class {
      createMediaStreamDestination = () => ({ stream: { getTracks: () => [] } })
      resume = async () => {}
      close = async () => {}
    },
  )
  const save = vi.fn<() => Promise<object>>(async () => ({}))
  await talk({ voices: [], save })
  channel.hear('conversation.item.input_audio_transcription.completed', { item_id: 'first', transcript: words })
  expect(ofType('response.create')).toHaveLength(speaks ? 1 : 0)
  expect(save).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ speaker: 'user', text: words }))
})

test('stopping ends it at once, whatever comes later', async () => {
  let connect = (_answer: { sdp: string }) => {}
  const conversation = createVoiceConversation()
  const connecting = new Promise<{ sdp: string }>(resolve => (connect = resolve))
  void conversation.start({ connect: () => connecting, playOutputLocally: false })
  void conversation.start({ connect: () => Promise.reject(new Error('twice')) })
  await vi.advanceTimersByTimeAsync(0)
  conversation.stop()
  connect({ sdp: 'v=0 late' })
  await vi.advanceTimersByTimeAsync(0)
  channel.hear('response.created')
  expect(conversation.getSnapshot()).toMatchObject({ state: 'idle', error: '' })
  expect(microphone.stop).toHaveBeenCalled()
})

test('a lost connection says so, and another start begins anew', async () => {
  const conversation = await talk()
  channel.close()
  expect(conversation.getSnapshot()).toMatchObject({ state: 'idle', error: /connection ended/ })
  channel = new Channel()
  void conversation.start({ connect: async () => ({ sdp: 'v=0' }), playOutputLocally: false })
  expect(conversation.getSnapshot()).toMatchObject({ state: 'connecting', error: '' })
})

test.each([
  ['Two tasks are late.', 'Two tasks are late.'],
  ['دو Tasks و یک task', 'دو تَسْک‌ها و یک تَسْک'],
  ['این تسک مایهٔ تسکین است', 'این تَسْک مایهٔ تسکین است'],
])('%s is read out as %s', (text, spoken) => expect(withPersianTaskWord(text)).toBe(spoken))
