import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import type { PreparedRequest } from '#client/core/http/sendByBrowser.ts'
import { registerPages } from '#client/core/navigation/pageRegistry.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { dismissSwitchHint, readSimpleView, useSimpleView } from '#client/dashboards/shared/simpleView.ts'

const { transport } = httpClient
let sent: string[]

beforeEach(() => {
  registerPages({ SimpleDashboard: async () => ({ default: () => null }) })
  sent = []
  httpClient.transport = async (config: PreparedRequest) => {
    sent.push(`${config.url} ${config.data}`)
    const { revision, value, introduction } = JSON.parse(config.data)
    const data = { revision: revision + 1, value, introduction: introduction && { ...introduction, revision: 1 } }
    return { status: 200, data }
  }
})
afterEach(() => {
  httpClient.transport = transport
})

test('whoever is offered the simple view has it until they leave it, and is asked once', async () => {
  let user = { id: 'ada', simple_view_available: true } as NonNullable<Auth['user']>
  window.addEventListener('ririda:profile-updated', ({ detail }) => (user = { ...user, ...detail.user }), {
    once: true,
  })
  const { result, rerender } = renderHook(useSimpleView, {
    wrapper: ({ children }) => <AuthContext value={{ user } as Auth}>{children}</AuthContext>,
  })
  expect(result.current).toMatchObject({ enabled: true, needsIntroduction: true, showSwitchHint: false })
  await act(() => result.current.setEnabled(false, { showSwitchHint: true }))
  rerender()
  expect(sent).toEqual([
    '/auth/simple-view/mode {"revision":0,"value":false,"introduction":{"revision":0,"value":true}}',
  ])
  expect(result.current).toMatchObject({ enabled: false, needsIntroduction: false, showSwitchHint: true, busy: false })
  act(dismissSwitchHint)
  expect(result.current.showSwitchHint).toBe(false)
})

test.each([null, { id: 'ada', simple_view_available: false }])('%j has the advanced view', user => {
  expect(readSimpleView(user)).toEqual({ available: false, enabled: false, needsIntroduction: false })
})
