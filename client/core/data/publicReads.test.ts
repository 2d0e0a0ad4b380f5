/*
 * Swaps the transport of httpClient and the global fetch to check where a clip share is looked
 * for. Both are put back after each test, since httpClient is one shared object.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { clipShares } from '#client/core/data/publicReads.ts'
import { httpClient } from '#client/core/http/httpClient.ts'

const { transport } = httpClient
afterEach(() => {
  httpClient.transport = transport
  vi.unstubAllGlobals()
})

test('a clip is found where it is kept, and if it is nowhere, the first refusal counts', async () => {
  const share = { items: [] }
  // An empty body with status 200 has no share, so checkClip throws and the search goes on to
  // publicUrl.
  httpClient.transport = async () => ({ status: 200, data: {} })
  const elsewhere = vi.fn<typeof fetch>(async () => Response.json({ data: { share } }))
  vi.stubGlobal('fetch', elsewhere)
  expect(await clipShares.get('a/b', { publicUrl: 'https://clips.example' })).toEqual(share)
  expect(elsewhere.mock.calls[0]![0]).toEqual(new URL('https://clips.example/api/public/clips/a%2Fb'))

  elsewhere.mockRejectedValue(new Error('Nobody there'))
  await expect(clipShares.get('a/b', { publicUrl: 'https://clips.example' })).rejects.toThrow(
    'Invalid public clip response',
  )
})
