import { beforeEach, expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import type { ServerAnswer } from '#client/core/http/sendByBrowser.ts'
import { openRequests, type RequestName } from '#client/core/requests/openRequests.ts'
import type { RequestOutcome } from '#common/core/requests.ts'

const refusal = (status: number) => new RequestError('No', undefined, undefined, { status, data: {} } as ServerAnswer)
const call = vi.fn<(input: { name: string; __request: RequestName }) => Promise<string>>()
const save = (name: string, subject = 'shelf') => openRequests.send({ family: 'ROLE', subject, name }, call, { name })
const unconfirmed = () => openRequests.getSnapshot().filter(({ isSending }) => !isSending)
const keys = () => call.mock.calls.map(([{ __request }]) => __request.key)

/** What the server says when it is asked for a request. */
const answers = vi.spyOn(httpClient, 'request')
const answer = (outcome: RequestOutcome) => answers.mockResolvedValueOnce({ data: outcome })

beforeEach(() => {
  localStorage.clear()
  window.dispatchEvent(new StorageEvent('storage', { key: 'ririda:request:v1' }))
  call.mockReset()
})

test.each([
  ['a lost connection', new RequestError('Lost')],
  ['a failed server', refusal(502)],
  ['too many requests', refusal(429)],
])('%s leaves a request open until somebody asks for it', async (_, error) => {
  call.mockRejectedValueOnce(error).mockResolvedValue('saved')
  const saving = save('Books')
  await vi.waitFor(() => expect(unconfirmed()).toMatchObject([{ name: 'Books', subject: 'shelf', key: keys()[0] }]))
  await expect(save('Books')).rejects.toThrow('unconfirmed')
  expect(await save('Books', 'another shelf')).toBe('saved')
  expect(call).toHaveBeenCalledTimes(2)
  answer({ state: 'open' })
  expect(await openRequests.settle(unconfirmed()[0]!)).toBe('open')
  answer({ state: 'done', answer: 'found' })
  await openRequests.settle(unconfirmed()[0]!)
  expect([await saving, unconfirmed()]).toEqual(['found', []])
})

test.each([403, 409])('a refusal with %s is an answer, and the next press has a new key', async status => {
  call.mockRejectedValueOnce(refusal(status)).mockResolvedValue('saved')
  await expect(save('Books')).rejects.toThrow('No')
  expect(openRequests.getSnapshot()).toEqual([])
  expect(await save('Books')).toBe('saved')
  expect(new Set(keys()).size).toBe(2)
})

test('what was cancelled, here or in another tab, fails, and can be sent anew', async () => {
  for (const isElsewhere of [false, true]) {
    call.mockRejectedValueOnce(new RequestError('Lost'))
    const saving = save('Books')
    await vi.waitFor(() => expect(unconfirmed()).toHaveLength(1))
    const [open] = unconfirmed()
    answer({ state: 'cancelled' })
    if (isElsewhere) {
      const key = Object.keys(localStorage).find(each => each.endsWith(open!.key))!
      localStorage.removeItem(key)
      window.dispatchEvent(new StorageEvent('storage', { key }))
    } else void openRequests.settle(open!, { cancel: true })
    await expect(saving).rejects.toThrow('Nothing was saved')
  }
  call.mockResolvedValueOnce('saved')
  expect(await save('Books')).toBe('saved')
})

test('a page that closes too early leaves what it has sent to the next one', () => {
  call.mockReturnValue(new Promise(() => {}))
  void save('Books')
  void save('Books') // a double click
  expect([call.mock.calls.length, unconfirmed()]).toEqual([1, []])
  window.dispatchEvent(new Event('pagehide'))
  const [kept] = Object.entries(localStorage).filter(([key]) => key.startsWith('ririda:request:v1'))
  expect(JSON.parse(kept![1])).toMatchObject({ subject: 'shelf', isSending: false })
  expect(kept![1]).not.toContain('Books') // others may read on this device
})

test('the same is sent once more under its key, and whoever waits goes on with its answer', async () => {
  call.mockRejectedValueOnce(new RequestError('Lost')).mockRejectedValueOnce(refusal(502)).mockResolvedValue('saved')
  const saving = save('Maps', 'drawer')
  for (const calls of [1, 2]) {
    await vi.waitFor(() => expect([call.mock.calls.length, unconfirmed().length]).toEqual([calls, 1]))
    openRequests.sendAgain(unconfirmed()[0]!.key)
    expect(unconfirmed()).toEqual([])
  }
  expect(await saving).toBe('saved')
  expect([new Set(keys()).size, unconfirmed()]).toEqual([1, []])
})
