import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { ViewFilters } from '#client/tasks/views/saved/ViewFilters.tsx'
import type { ViewFilter } from '#common/tasks/views/savedViews.ts'

vi.mock('#client/core/data/useRecords.ts', async actual => ({
  ...(await actual<object>()),
  useRecords: () => ({ records: [], isLoading: false, error: null }),
}))
vi.mock('#client/ui/people/useMemberDirectory.ts', () => ({
  useMemberDirectory: () => ({ everybody: [{ email: 'bea@example.com', full_name: 'Bea Öz' }] }),
}))

test.each<[ViewFilter['field'], string, string]>([
  ['assignee_emails', 'bea oz, gil@example.com', 'bea@example.com, gil@example.com'],
  ['priority', 'High', 'high'],
  ['priority', 'Highest of all', 'Highest of all'],
])('people write names into a filter: %s %s', (field, typed, known) => {
  function Filters() {
    const [filters, setFilters] = useState<ViewFilter[]>([{ field, op: 'IN', value: [] }])
    return <ViewFilters filters={filters} onChange={setFilters} />
  }
  render(<Filters />)
  const value = screen.getByPlaceholderText<HTMLInputElement>('Value')
  fireEvent.change(value, { target: { value: typed } })
  fireEvent.blur(value)
  expect(value.value).toBe(known)
})
