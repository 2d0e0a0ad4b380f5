/*
 * Checks that a new invitation link makes the entrance ask the server again, though it has already
 * shown that nothing is open.
 */
import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { PortalEntrance } from '#client/crm/portal/PortalEntrance.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import { ThemeProvider } from '#client/ui/theme/ThemeProvider.tsx'

test('whoever opens the link of an invitation where nothing was open to them can join at once', async () => {
  const invites: object[] = []
  // Hands out a copy of the list, so that the later push cannot change an answer already given.
  // The preview of the link is answered with null, which leaves out the notice about another
  // address.
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: { data: url.includes('enterPortal') ? { name: 'Boats', joined: [], invites: [...invites] } : null },
  }))
  const openWith = (token: string) => <PortalEntrance workspaceId="workspace" token={token} />
  const wrapper = ({ children }: React.PropsWithChildren) => (
    <AuthContext value={{ user: { id: 'una', email: 'una@example.com' } } as Auth}>
      <ThemeProvider>
        <MemoryRouter>
          <AppDialogsProvider>{children}</AppDialogsProvider>
        </MemoryRouter>
      </ThemeProvider>
    </AuthContext>
  )
  const { rerender } = render(openWith(''), { wrapper })
  await screen.findByText('Nothing is open to you here')
  invites.push({ id: 'new', label: 'Linden' })
  // The same component stays mounted and only its token changes, from empty to "secret"; that
  // alone must bring the new read.
  rerender(openWith('secret'))
  expect(await screen.findByRole('button', { name: 'Join' })).toBeTruthy()
})
