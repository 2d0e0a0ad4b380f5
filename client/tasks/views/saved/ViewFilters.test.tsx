import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ViewFilters } from '#client/tasks/views/saved/ViewFilters.tsx'

const { spaces, lists } = vi.hoisted(() => {
  const space = (id: string, name: string) => ({ id, statuses: [{ value: 'in_progress', name, group: 'active' }] })
  return {
    spaces: [space('office', 'In Progress'), space('press', 'Printing'), space('shop', 'In Progress')],
    lists: ['office', 'press', 'shop'].map(space_id => ({ id: `list of ${space_id}`, space_id })),
  }
})
vi.mock('#client/core/data/useRecords.ts', async actual => ({
  ...(await actual<object>()),
  useRecords: () => ({ records: [], known: [], isLoading: false, error: null }),
}))
vi.mock('#client/core/tasks/useStatusWorkflows.ts', () => ({ useStatusWorkflows: () => ({ spaces }) }))
vi.mock('#client/ui/destination/usePlaces.ts', () => ({ usePlaces: () => ({ spaces, folders: [], lists }) }))

test.each([
  { scope_id: 'press', shown: 'Printing' },
  { scope_id: 'shop', shown: 'In Progress' },
])('a view filters by what its place calls a status: $shown', ({ scope_id, shown }) => {
  const onChange = vi.fn<() => void>()
  const filter = { field: 'status_id', op: 'IN', value: 'in_progress' } as const
  render(<ViewFilters place={{ scope_type: 'SPACE', scope_id }} filters={[filter]} onChange={onChange} />)
  const value = screen.getByPlaceholderText<HTMLInputElement>('Value')
  expect(value.value).toBe(shown)
  fireEvent.change(value, { target: { value: '' } })
  fireEvent.change(value, { target: { value: shown } })
  expect(onChange).toHaveBeenLastCalledWith([filter])
})
