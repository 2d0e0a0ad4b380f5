import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { updateView } from '#client/tasks/views/data.ts'
import ViewEditorDialog from '#client/tasks/views/saved/ViewEditorDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

vi.mock('#client/core/session/useAuth.ts', async actual => ({
  ...(await actual<object>()),
  useAuth: () => ({ user: { email: 'ada@example.com' } }),
}))
vi.mock('#client/core/data/useRecords.ts', async actual => ({
  ...(await actual<object>()),
  useRecords: () => ({ records: [], known: [], isLoading: false, error: null }),
}))
vi.mock('#client/tasks/views/data.ts', () => ({ updateView: vi.fn<() => Promise<void>>(async () => {}) }))

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))

test('somebody takes a filter away and turns the order round, and what the dialog does not show stays', async () => {
  const values = ['todo', 'review', 'done']
  const filters = values.map(value => ({ field: 'status_id' as const, op: 'IN' as const, value }))
  const kept = { dateRange: { from: '2026-05-01' }, defaults: { defaultListId: 'shop' } }
  const view = {
    id: 'week',
    name: 'Week',
    type: 'TABLE',
    scope_type: 'SPACE',
    scope_id: 'studio',
    created_by: 'ADA@example.com',
    is_private: false,
    config_json: { ...kept, filters },
  }
  const onClose = vi.fn<() => void>()
  vi.mocked(updateView).mockRejectedValueOnce(new Error('Nobody is there.'))
  render(<ViewEditorDialog view={view as RecordOf<'View'>} onClose={onClose} />)
  expect(screen.queryByRole('tab', { name: 'Board' })).toBeNull()

  fireEvent.click(screen.getAllByRole('button', { name: 'Remove' })[1]!)
  fireEvent.change(screen.getAllByPlaceholderText('Value')[1]!, { target: { value: 'In review' } })
  fireEvent.click(screen.getByRole('tab', { name: 'Sort' }))
  fireEvent.click(screen.getByRole('switch', { name: 'Reverse order' }))
  const name = screen.getByLabelText('View Name')
  fireEvent.change(name, { target: { value: '   ' } })
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Save View' }).disabled).toBe(true)
  fireEvent.change(name, { target: { value: 'Weekly' } })

  press('Save View')
  await screen.findByText('Could not save view. Nobody is there.')
  press('Save View')
  await waitFor(() => expect(onClose).toHaveBeenCalled())
  expect(updateView).toHaveBeenLastCalledWith({
    view_id: 'week',
    name: 'Weekly',
    is_private: false,
    config_json: {
      ...kept,
      filters: [filters[0], { ...filters[2], value: ['In review'] }],
      sort: [{ field: 'updated', direction: 'desc' }],
      preferences: expect.objectContaining({ sortField: 'updated', sortDirection: 'desc' }),
    },
  })
})
