import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { ViewFilters } from '#client/tasks/views/saved/ViewFilters.tsx'
import type { ViewFilter } from '#common/tasks/views/savedViews.ts'

vi.mock('#client/core/data/useRecords.ts', async actual => ({
  ...(await actual<object>()),
  useRecords: () => ({ records: [], isLoading: false, error: null }),
}))
vi.mock('#client/core/text/clock.ts', () => ({ useToday: () => '2026-02-01' }))
vi.mock('#client/ui/people/useMemberDirectory.ts', () => ({
  useMemberDirectory: () => ({ everybody: [{ email: 'bea@example.com', full_name: 'Bea Öz' }] }),
}))

test.each<[ViewFilter['field'], string, string, string]>([
  ['assignee_emails', 'bea oz, gil@example.com', 'bea@example.com, gil@example.com', 'Bea Öz, gil@example.com'],
  ['priority', 'High', 'high', 'High'],
  ['priority', 'Highest of all', 'Highest of all', 'Highest of all'],
  ['due_date', '4 Mar 2026', '2026-03-04', '4 Mar 2026'],
  ['due_date', '2026-03-04, 2026-05', '2026-03-04, 2026-05', '4 Mar 2026, 2026-05'],
])('people write and read names in a filter, which keeps what tasks know: %s %s', (field, typed, known, shown) => {
  let kept: ViewFilter[] = [{ field, op: 'IN', value: [] }]
  function Filters() {
    const [filters, setFilters] = useState(kept)
    kept = filters
    return (
      <ViewFilters place={{ scope_type: 'WORKSPACE', scope_id: 'workspace' }} filters={filters} onChange={setFilters} />
    )
  }
  render(<Filters />)
  const value = screen.getByPlaceholderText<HTMLInputElement>('Value')
  fireEvent.change(value, { target: { value: typed } })
  expect(value.value).toBe(typed)
  fireEvent.blur(value)
  expect(value.value).toBe(shown)
  expect(kept[0]!.value).toBe(known)
})
