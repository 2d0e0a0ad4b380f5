import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { useAssignedMarks } from '#client/interactions/shared/useAssignedMarks.ts'

const { transport } = httpClient
afterEach(() => {
  httpClient.transport = transport
})

test('tasks of partners stay with whoever has got them while the server is away, and a closed workspace keeps back only its own', async () => {
  let isAway = false
  const asked = vi.fn<() => void>()
  httpClient.transport = async ({ data }) => {
    asked()
    const status = isAway ? 503 : JSON.stringify(data).includes('closed') ? 403 : 200
    if (status > 200) throw new RequestError('Refused', undefined, undefined, { status, data: {} })
    return { status, data: { data: ['tent'] } }
  }
  const { result } = renderHook(() => useAssignedMarks('bea', ['open', 'closed']))
  await vi.waitFor(() => expect(result.current).toEqual(['bea', 'tent']))

  isAway = true
  asked.mockClear()
  act(() => dispatchAppEvent('ririda:realtime-connected', { isComplete: false }))
  await vi.waitFor(() => expect(asked.mock.calls.length).toBeGreaterThan(1))
  await act(() => new Promise(resolve => setTimeout(resolve, 50)))
  expect(result.current).toEqual(['bea', 'tent'])
})
