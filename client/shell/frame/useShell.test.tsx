import { renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { BrowserRouter } from 'react-router'
import { expect, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { useShell } from '#client/shell/frame/useShell.ts'
import { ShellContext } from '#client/ui/frame/ShellContext.ts'
import { useOpenPlace } from '#client/ui/frame/useOpenPlace.ts'
import type { Account } from '#common/account/session.ts'

const bea = { id: 'bea', email: 'bea@example.com', full_name: 'Bea' } as Account

function Frame({ children }: { children: ReactNode }) {
  return <ShellContext value={useShell(bea).shell}>{children}</ShellContext>
}

test.each([
  ['the page before it', 1, 0],
  ['the inbox, in a new tab', 0, 1],
])('the way back from what a notice has opened in another workspace leads to %s', async (_, idx, added) => {
  httpClient.transport = async () => ({ status: 200, data: ['harbour', 'loft'].map(id => ({ id, name: id })) })
  setActiveWorkspaceId('harbour')
  window.history.replaceState({ idx }, '', '/n/notice')
  const entries = window.history.length
  const auth = { user: bea, selectActiveWorkspace: async () => true } as unknown as Auth
  const wrapper = ({ children }: { children: ReactNode }) => (
    <AuthContext value={auth}>
      <BrowserRouter>
        <Frame>{children}</Frame>
      </BrowserRouter>
    </AuthContext>
  )
  const { result } = renderHook(useOpenPlace, { wrapper })
  expect(await result.current('/TaskPermalink?task_id=roof', { workspace: 'loft', replace: true })).toBe(true)
  await waitFor(() => expect(window.location.href).toMatch(/task_id=roof$/))
  expect(window.history.length - entries).toBe(added)
})
