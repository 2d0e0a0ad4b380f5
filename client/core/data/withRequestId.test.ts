/*
 * Checks that the wrapper sends the same `client_request_id` for an equal input as long as the
 * answers get lost, and a fresh one after a success.
 */
import { AxiosError } from 'axios'
import { expect, test, vi } from 'vitest'
import { withRequestId } from '#client/core/data/withRequestId.ts'

test('asking again after a lost answer is the same request, and any other time a new one', async () => {
  const lost = new AxiosError('The connection is gone')
  const call = vi.fn<(input: { id: string; client_request_id?: string }) => Promise<string>>()
  const copy = withRequestId(call)
  const ids = () => call.mock.calls.map(([input]) => input.client_request_id)
  call.mockRejectedValueOnce(lost).mockRejectedValueOnce(lost).mockResolvedValue('copy')
  await expect(copy({ id: 'a' })).rejects.toBe(lost)
  await expect(copy({ id: 'a' })).rejects.toBe(lost)
  // This input has an entry of its own, so the id kept for `a` outlasts it.
  await copy({ id: 'b' })
  expect(await copy({ id: 'a' })).toBe('copy')
  await copy({ id: 'a' })
  const [first, second, other, third, next] = ids()
  expect([second, third]).toEqual([first, first])
  expect(new Set([first, other, next]).size).toBe(3)
})
