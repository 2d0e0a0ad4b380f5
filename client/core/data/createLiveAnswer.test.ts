import { expect, test, vi } from 'vitest'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { RequestError } from '#client/core/http/RequestError.ts'

test('an answer that was given up is asked for once more', async () => {
  const read = vi.fn<() => Promise<string>>(() => Promise.resolve('here'))
  read.mockRejectedValueOnce(new RequestError('Read workspace changed', 'ERR_CANCELED'))
  const live = createLiveAnswer(read, () => false)
  const stop = live.subscribe(() => {})
  await expect.poll(() => live.getSnapshot().answer).toBe('here')
  expect(read).toHaveBeenCalledTimes(2)
  stop()
})
