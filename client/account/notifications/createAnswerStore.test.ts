import { expect, test, vi } from 'vitest'
import { createAnswerStore } from '#client/account/notifications/createAnswerStore.ts'
import { dispatchAppEvent } from '#client/core/data/changes.ts'

test('settings that are open are read again when a change may have been missed, or when they could not be read', async () => {
  const ask = vi.fn<() => Promise<string>>().mockRejectedValueOnce(new Error('Network Error')).mockResolvedValue('old')
  const store = createAnswerStore(ask, () => () => {})
  const stop = store.subscribe(() => {})
  await vi.waitFor(() => expect(store.getSnapshot().error).toBeTruthy())
  const connect = (isComplete: boolean) => dispatchAppEvent('ririda:realtime-connected', { isComplete })
  connect(true)
  await vi.waitFor(() => expect(store.getSnapshot()).toEqual({ answer: 'old' }))
  ask.mockResolvedValue('new')
  connect(true)
  connect(false)
  await vi.waitFor(() => expect(store.getSnapshot()).toEqual({ answer: 'new' }))
  expect(ask).toHaveBeenCalledTimes(3)
  stop()
})
