import { fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { CreateListModal } from '#client/spaces/actions/CreateListModal.tsx'
import type { RecordOf } from '#common/core/records.ts'

const { transport } = httpClient
afterEach(() => {
  httpClient.transport = transport
})

test('a private list waits until the people can be read, and “Try again” reads them', async () => {
  let isDown = true
  httpClient.transport = async ({ url }) => {
    if (!url?.endsWith('/getMemberDirectory')) return { status: 200, data: [] }
    return isDown ? { status: 503, data: {} } : { status: 200, data: { data: { members: [], teams: [] } } }
  }
  const space = { id: 'studio', name: 'Studio', workspace_id: 'w' } as RecordOf<'Space'>
  render(
    <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
      <CreateListModal space={space} onClose={() => {}} onCreate={async () => {}} />
    </AuthContext>,
  )
  fireEvent.change(screen.getByLabelText('Name'), { target: { value: 'Salaries' } })
  fireEvent.click(screen.getByRole('switch', { name: /Private/ }))
  const retry = await screen.findByRole('button', { name: 'Try again' })
  isDown = false
  fireEvent.click(retry)
  await vi.waitFor(() => expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull())
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Create' }).disabled).toBe(false)
})
