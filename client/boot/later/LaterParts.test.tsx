import { act, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { LaterParts } from '#client/boot/later/LaterParts.tsx'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'

const { load } = vi.hoisted(() => ({
  load: vi.fn<() => never>(() => {
    throw new Error('Failed to fetch dynamically imported module: /assets/OpenRequestNotices.js')
  }),
}))
vi.mock('#client/core/requests/useOpenRequests.ts', () => ({ useOpenRequests: () => [{}] }))
vi.mock('#client/ui/requests/OpenRequestNotices.tsx', () => ({
  get OpenRequestNotices() {
    return load()
  },
}))

test('whoever loses the connection right after saving keeps the page, though the notice of that can not come', async () => {
  const page = (
    <AuthContext value={{} as Auth}>
      <p>The page</p>
      <LaterParts />
    </AuthContext>
  )
  await act(async () => render(page))
  await vi.waitFor(() => expect(load.mock.calls.length).toBeGreaterThan(1)) // it is tried again in its place
  expect(screen.getByText('The page')).toBeTruthy()
})
