/*
 * Runs `useSimpleView` against an adapter that notes each request in `sent` and answers by itself,
 * so nothing reaches a server. Both lists begin empty for each test. The real adapter is put back
 * afterwards, because `httpClient` is shared.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import type { InternalAxiosRequestConfig } from 'axios'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { useSimpleView } from '#client/dashboards/useSimpleView.ts'

/**
 * Read when the module loads, before `beforeEach` replaces it; later there would be only the
 * replacement to put back.
 */
const { adapter } = httpClient.defaults
let sent: string[]
let stored: object[]

beforeEach(() => {
  sent = []
  stored = []
  httpClient.defaults.adapter = async (config: InternalAxiosRequestConfig) => {
    const isChange = config.method === 'put'
    if (isChange) sent.push(`${config.url} ${config.data}`)
    else sent.push('read')
    // With no rows stored, the person has made no choice yet, which is why the first change below
    // goes out with revision 0.
    const data = isChange ? {} : { rows: stored, hasMore: false, next: null }
    return { status: 200, data, statusText: '', headers: {}, config }
  }
})
afterEach(() => {
  httpClient.defaults.adapter = adapter
})

test('whoever is offered the simple home has it until they leave it, and is introduced to it once', async () => {
  const { result } = renderHook(() => useSimpleView({ id: 'ada', simple_view_available: true }, false))
  expect([result.current.ready, result.current.enabled]).toEqual([false, false])
  await waitFor(() => expect(result.current).toMatchObject({ enabled: true, needsIntroduction: true }))
  // Forgets the reads so far, so that `sent[0]` is the change itself.
  sent = []
  await act(() => result.current.setEnabled(false, { showSwitchHint: true }))
  // One request carries both the mode and the introduction.
  expect(sent[0]).toBe('/auth/simple-view/mode {"revision":0,"value":false,"introduction":{"revision":0,"value":true}}')
  expect(result.current.showSwitchHint).toBe(true)
})

// Not offered, offered but on a phone, and nobody signed in: in these cases not even a read may go
// out.
test.each([
  [{ id: 'ada', simple_view_available: false }, false],
  [{ id: 'ada', simple_view_available: true }, true],
  [null, false],
])('%j with the layout of phones: %s asks for nothing', (user, isPhoneLayout) => {
  const { result } = renderHook(() => useSimpleView(user, isPhoneLayout))
  expect(result.current).toMatchObject({ available: false, enabled: false, records: [] })
  expect(sent).toEqual([])
})
