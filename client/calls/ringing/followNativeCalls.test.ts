import { expect, onTestFinished, test, vi } from 'vitest'
import { followNativeCalls } from '#client/calls/ringing/followNativeCalls.ts'
import { type CurrentCall, currentCall } from '#client/calls/shared/currentCall.ts'
import { publishNativeCallSnapshot } from '#client/core/native/nativeCalls.ts'
import type { NativeCallSnapshot } from '#client/core/native/shell.ts'

const hangUp = vi.hoisted(() => vi.fn<() => void>())
vi.mock('#client/calls/call/calls.ts', () => ({ hangUp }))
vi.mock('#client/core/http/httpClient.ts', () => ({ request: async () => ({ inviteStatus: 'JOINED' }) }))

test('a call that somebody begins on a phone stands on its own call screen, and ends from there', async () => {
  const held: NativeCallSnapshot = { phase: 'outgoing', direction: 'outgoing', callId: 'call', audioActive: true }
  const outgoing = vi.fn<(call: object) => Promise<void>>(async () => {})
  const calls = {
    outgoing,
    on: async () => {},
    setEnabled: async () => {},
    registration: async () => ({ configured: false }),
    ensureMediaPermission: async () => ({ granted: true }),
    snapshot: async () => held,
  }
  vi.stubGlobal('riridaShell', { platform: 'ios', plugins: { RiridaCalls: calls } })
  onTestFinished(followNativeCalls('en'))
  const view = { call: { id: 'call', host_email: 'ada@x.org' } }
  currentCall.set({ uiState: 'CALLING', isVideo: false, label: 'Bea', email: 'ada@x.org', view } as CurrentCall)
  await vi.waitFor(() => expect(outgoing.mock.calls).toMatchObject([[{ callerName: 'Bea' }]]))
  await vi.waitFor(() => {
    publishNativeCallSnapshot(held)
    publishNativeCallSnapshot({ phase: 'idle', audioActive: false, endedCallId: 'call' })
    expect(hangUp).toHaveBeenCalledOnce()
  })
  currentCall.set(null)
})
