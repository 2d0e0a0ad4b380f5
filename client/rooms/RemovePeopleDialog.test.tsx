import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import RemovePeopleDialog from '#client/rooms/RemovePeopleDialog.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import type { RecordOf } from '#common/core/records.ts'

const removeFromRoom = vi.hoisted(() => vi.fn<(input: object) => Promise<object>>().mockResolvedValue({}))
vi.mock('#client/rooms/data.ts', () => ({ removeFromRoom }))
vi.mock('#client/core/data/useRecord.ts', () => ({
  useRecord: () => ({ record: { member_emails: ['ada@x.org', 'bea@x.org', 'cem@x.org'] } }),
}))
vi.mock('#client/ui/people/useMemberDirectory.ts', () => ({
  useMemberDirectory: () => ({ everybody: [{ email: 'bea@x.org', name: 'Bea Smith' }] }),
}))

test('whoever looks after a room takes others out of it, and neither themselves nor its maker', async () => {
  const room = { id: 'secret', name: 'Secret', created_by: 'cem@x.org' } as RecordOf<'Room'>
  const close = vi.fn<() => void>()
  render(
    <AuthContext value={{ user: { email: 'ada@x.org' } } as Auth}>
      <AppDialogsProvider>
        <RemovePeopleDialog room={room} onClose={close} />
      </AppDialogsProvider>
    </AuthContext>,
  )
  fireEvent.click(screen.getByRole('combobox', { name: /Who leaves/ }))
  expect(screen.getAllByRole('option').map(({ textContent }) => textContent)).toEqual([
    expect.stringContaining('Bea Smith'),
  ])
  fireEvent.click(screen.getByRole('option'))
  fireEvent.click(screen.getByRole('button', { name: 'Remove' }))
  await vi.waitFor(() => expect(close).toHaveBeenCalled())
  expect(removeFromRoom).toHaveBeenCalledWith({ roomId: 'secret', emails: ['bea@x.org'] })
})
