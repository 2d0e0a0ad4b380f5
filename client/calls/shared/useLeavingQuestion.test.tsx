import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { type CurrentCall, currentCall, noteLeaving } from '#client/calls/shared/currentCall.ts'
import { useLeavingQuestion } from '#client/calls/shared/useLeavingQuestion.ts'

const { view, confirm } = vi.hoisted(() => ({
  view: { call: { id: 'stand-up', scope_id: 'garden', scope_label: 'Garden' }, participants: [] },
  confirm: vi.fn<() => Promise<boolean>>().mockResolvedValue(false),
}))
vi.mock('#client/calls/data.ts', () => ({ listOwnCalls: async () => ({ calls: [view] }) }))
vi.mock('#client/core/session/useAuth.ts', () => ({ useAuth: () => ({ user: { email: 'ada@example.com' } }) }))
vi.mock('#client/ui/kit/useAppDialogs.ts', () => ({ useAppDialogs: () => ({ confirm }) }))

test('whoever has taken their call along to another device is asked before they join a second one here', async () => {
  const { current: mayLeave } = renderHook(useLeavingQuestion).result
  currentCall.set({ uiState: 'IN_CALL', isVideo: false, label: 'Garden', view } as unknown as CurrentCall)
  currentCall.set(null)
  expect(await mayLeave('other')).toBe(false)
  expect(confirm).toHaveBeenCalledOnce()
  noteLeaving('stand-up') // the server still names the call that they have just left here
  expect(await mayLeave('other')).toBe(true)
})
