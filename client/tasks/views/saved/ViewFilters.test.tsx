import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ViewFilters } from '#client/tasks/views/saved/ViewFilters.tsx'
import type { ViewFilter } from '#common/tasks/views/savedViews.ts'

const { spaces, lists } = vi.hoisted(() => {
  const space = (id: string, name: string) => ({ id, statuses: [{ value: 'in_progress', name, group: 'active' }] })
  const ready = (value: string, list: string) => ({ value, name: 'Ready', group: 'active', list_ids: [list] })
  const kitchen = { id: 'kitchen', statuses: [ready('ready', 'soups'), ready('ready_2', 'cakes')] }
  return {
    spaces: [space('office', 'In Progress'), space('press', 'Printing'), space('shop', 'In Progress'), kitchen],
    lists: [
      ...['office', 'press', 'shop'].map(space_id => ({ id: `list of ${space_id}`, space_id })),
      ...['soups', 'cakes'].map(id => ({ id, space_id: 'kitchen' })),
    ],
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
  const filter: ViewFilter = { field: 'status_id', op: 'IN', value: ['in_progress'] }
  render(<ViewFilters place={{ scope_type: 'SPACE', scope_id }} filters={[filter]} onChange={onChange} />)
  const value = screen.getByPlaceholderText<HTMLInputElement>('Value')
  expect(value.value).toBe(shown)
  fireEvent.change(value, { target: { value: '' } })
  fireEvent.change(value, { target: { value: shown } })
  expect(onChange).toHaveBeenLastCalledWith([filter])
})

test.each<{ field: ViewFilter['field']; typed: string; values: string[] }>([
  { field: 'status_id', typed: 'Ready', values: ['ready', 'ready_2'] },
  { field: 'status_id', typed: 'Ready, In Progress', values: ['ready', 'ready_2', 'in_progress'] },
  // Each address stands alone, so that it follows when somebody gets another one.
  { field: 'assignee_emails', typed: 'ada@x.io, ben@x.io', values: ['ada@x.io', 'ben@x.io'] },
])('a filter holds each thing that is meant: $typed', ({ field, typed, values }) => {
  const place = { scope_type: 'SPACE', scope_id: 'kitchen' } as const
  const onChange = vi.fn<(filters: ViewFilter[]) => void>()
  const { rerender } = render(
    <ViewFilters place={place} filters={[{ field, op: 'IN', value: [] }]} onChange={onChange} />,
  )
  const input = screen.getByPlaceholderText<HTMLInputElement>('Value')
  fireEvent.change(input, { target: { value: typed } })
  const filters = [{ field, op: 'IN', value: values } as const]
  expect(onChange).toHaveBeenLastCalledWith(filters)
  rerender(<ViewFilters place={place} filters={filters} onChange={onChange} />)
  fireEvent.blur(input)
  expect(input.value).toBe(typed)
})
