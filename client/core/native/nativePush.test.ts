/*
 * Runs push registration, dismissals, call registration, ringing and spoken call requests against
 * a fake iOS shell and a fake transport. Requests land in `sent` and get `answer` back, while
 * `tell` holds the listeners by which a test plays the phone's events. `sent`, `snapshot` and the
 * stubs are set anew before each test, but the modules keep their state, so push listeners are
 * installed once and `tell` is not cleared.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import type { PreparedRequest } from '#client/core/http/sendByBrowser.ts'
import {
  dismissNativeNotifications,
  installNativePush,
  registerNativePushDevice,
} from '#client/core/native/nativePush.ts'
import { prepareNativeCall, registerNativeCallDevice } from '#client/core/native/registerNativeCalls.ts'
import { matchCallTarget, recordVoiceCallIntent, takeVoiceCallIntent } from '#client/core/native/voiceCalls.ts'

const { transport } = httpClient
let sent: { url: string; body: object }[]
let answer: object
let tell: Record<string, (detail: object) => void> = {}
const delivered = [
  { id: '1', data: { id: '7', tag: 'inbox:7' } },
  { id: '2', data: { channel_id: 'garden', tag: 'chat:garden:1' } },
]
const removed: string[] = []
let tokens: string[]

/** A phone that hands out one token after the other. */
const push = {
  on: async (name: string, listener: (detail: object) => void) => void (tell[name] = listener),
  permission: async () => ({ permission: 'granted' }),
  environment: async () => ({ environment: 'production', configured: true }),
  // Resolves at once and tells the token 10 ms later, since the page has to wait for an event.
  // With no token left it tells of a failure instead.
  register: async () =>
    void setTimeout(() => (tokens.length ? tell.token!({ token: tokens.shift() }) : tell.failed!({})), 10),
  delivered: async () => ({ notifications: delivered }),
  remove: async ({ ids }: { ids: string[] }) => void removed.push(...ids),
}
let snapshot: object
const calls = {
  on: push.on,
  setEnabled: async () => {},
  snapshot: async () => snapshot,
  registration: async () => ({ configured: true, token: tokens.shift() ?? '', environment: 'production' }),
  ensureMediaPermission: async () => ({ granted: false }),
  incoming: async ({ ringId }: { ringId: string }) =>
    void (snapshot = { phase: 'ringing', callId: 'standup', ringId, direction: 'incoming', audioActive: false }),
}

beforeEach(() => {
  sent = []
  snapshot = { phase: 'idle', audioActive: false }
  vi.stubGlobal('riridaShell', { platform: 'ios', plugins: { RiridaPush: push, RiridaCalls: calls } })
  httpClient.transport = async (config: PreparedRequest) => {
    sent.push({ url: config.url!, body: JSON.parse(config.data) })
    return { status: 200, data: answer }
  }
})
afterEach(() => {
  httpClient.transport = transport
  vi.unstubAllGlobals()
})

test('a phone is registered with the token that it gets, and again when that changes', async () => {
  tokens = ['first']
  answer = { ok: true }
  const again = vi.fn<() => void>()
  window.addEventListener('ririda:register-push-device', again)
  // Both share one running registration, so one token and one request serve them.
  expect(await Promise.all([registerNativePushDevice('fa'), registerNativePushDevice('fa')])).toEqual([answer, answer])
  expect(sent).toMatchObject([
    { url: '/notifications/native/device', body: { token: 'first', transport: 'apns', language: 'fa' } },
  ])
  // 'first' is known already and changes nothing. 'second' differs while nobody waits for a token,
  // and raises the event.
  tell.token!({ token: 'first' })
  expect(again).not.toHaveBeenCalled()
  tell.token!({ token: 'second' })
  expect(again).toHaveBeenCalledOnce()
  // `tokens` is empty by now, so the phone tells `failed` and the waiting promise rejects.
  await expect(registerNativePushDevice()).rejects.toThrow('Could not register this device for notifications.')
})

test('what was read elsewhere goes from the phone, and nothing else', async () => {
  await installNativePush()
  // The chat notification has no item id and is compared as '', which an empty entry in `itemIds`
  // must not match.
  expect(await dismissNativeNotifications({ channelIds: ['kitchen'], itemIds: [''] })).toBe(false)
  expect(await dismissNativeNotifications({ channelIds: ['garden'] })).toBe(true)
  expect(await dismissNativeNotifications({ inbox: true })).toBe(true)
  expect(removed).toEqual(['2', '1'])
})

test('a phone waits for the token by which calls reach it', async () => {
  // The first poll finds an empty token and pauses; the second gets 'voice'.
  tokens = ['', 'voice']
  answer = { enabled: true }
  expect(await registerNativeCallDevice('pocket')).toEqual(answer)
  expect(sent).toMatchObject([{ body: { token: 'voice', transport: 'apns-voip', deviceId: 'pocket' } }])
})

test('the phone rings for a call that still waits for this person, once for each ring', async () => {
  answer = { inviteStatus: 'INVITED', ringId: 'later' }
  // The server's ring is 'later', so 'first' is out of date: one request goes out, and nothing
  // rings.
  expect(await prepareNativeCall('standup', 'incoming', 'Ada', 'first')).toBe(false)
  const ring = () => prepareNativeCall('standup', 'incoming', 'Ada', 'later')
  // These two share one preparation, which sends the second request. The call after them finds the
  // ring held in the snapshot and asks nobody, so `sent` stays at two.
  expect(await Promise.all([ring(), ring()])).toEqual([true, true])
  expect(await ring()).toBe(true)
  expect(sent).toHaveLength(2)
  // An outgoing call needs the microphone, which the fake refuses, so this fails before any
  // request.
  await expect(prepareNativeCall('lunch', 'outgoing')).rejects.toMatchObject({ code: 'permission_denied' })
})

test('a call that was asked for aloud is kept for a minute, and told once', async () => {
  const asked = { name: ' \u200FSara\u200Cnaz ', via: 'siri', createdAt: 100_000 }
  // At 94 s the wish would lie six seconds ahead, and at 200 s it is 100 seconds old: both are
  // refused with ''.
  expect(await recordVoiceCallIntent(asked, 94_000)).toBe('')
  expect(await recordVoiceCallIntent(asked, 200_000)).toBe('')
  expect(await recordVoiceCallIntent(asked, 100_000)).toMatch(/^[0-9a-f]{32}$/)
  expect(takeVoiceCallIntent(110_000)).toMatchObject({ name: 'Sara\u200Cnaz' })
  expect(takeVoiceCallIntent(110_000)).toBeUndefined()
})

const people = ['Sara', 'Sara Aydin', 'Ali Demir', 'Me Myself'].map(full_name => ({
  full_name,
  email: `${full_name.replace(' ', '.').toLowerCase()}@example.com`,
}))
// 'sara' is one person's whole name and another's first name, so both match and neither counts as
// exact. Double spaces and the dotless ı make no difference, and the person's own entry is left
// out.
test.each([
  ['sara', ['Sara', 'Sara Aydin'], false],
  ['Sara  Aydın', ['Sara Aydin'], true],
  ['ali', ['Ali Demir'], false],
  ['ali.demir@example.com', ['Ali Demir'], true],
  ['Me Myself', [], false],
  ['', [], false],
])('"call %s" means %j', (name, expected, isExact) => {
  const { matches, exact } = matchCallTarget(people, name, 'me.myself@example.com')
  expect([matches.map(({ full_name }) => full_name), exact]).toEqual([expected, isExact])
})
