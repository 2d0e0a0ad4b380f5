import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import PlanningCharts from '#client/planning/reports/PlanningCharts.tsx'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'
import type { PlanningReport } from '#common/planning/planningReport.ts'

// The names of people are not known here.
httpClient.transport = () => new Promise(() => {})

const week = { created: 4, completed: 3, late: 2, open: 5, due: 0, seconds: 3600 }
const report = {
  groups: [{ key: 'quay', tasks: 6, open: 3, overdue: 1, completed: 3, seconds: 0, allocated: 0 }],
  buckets: [
    { from: '2026-03-02', to: '2026-03-08', ...week },
    { from: '2026-03-09', to: '2026-03-15', ...week },
  ],
  choices: { lists: [{ id: 'quay', name: 'Quay' }], people: [] },
} as unknown as PlanningReport
const days = { from: '2026-03-02', to: '2026-03-08' }

test.for<[string, PlanningQuery, PlanningQuery]>([
  ['Quay · Overdue · 1', { view: 'health' }, { location: 'list:quay', signal: 'overdue' }],
  ['Quay · Completed · 3', { view: 'delivery', signal: 'late' }, { signal: 'completed', also: 'late' }],
  ['2 Mar · Completed · 3', { view: 'flow' }, { ...days, basis: 'completed' }],
  ['2 Mar · Created · 4', { view: 'flow' }, { ...days, basis: 'created' }],
  ['2 Mar · Finished late · 2', { view: 'delivery' }, { ...days, basis: 'completed', signal: 'late' }],
  ['2 Mar · Logged hours · 1', { view: 'time' }, { ...days, basis: 'logged' }],
])('"%s" leads to the tasks that it counts', ([name, query, asked]) => {
  const ask = vi.fn<(patch: PlanningQuery) => void>()
  render(<PlanningCharts report={report} query={query} ask={ask} />)
  fireEvent.click(screen.getByRole('button', { name }))
  expect(ask).toHaveBeenCalledWith(expect.objectContaining(asked))
})
