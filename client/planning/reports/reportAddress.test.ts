import { expect, test } from 'vitest'
import { readReportAddress } from '#client/planning/reports/reportAddress.ts'
import { planningReportAddress } from '#client/planning/shared/planningReportAddress.ts'

const read = (address: string) => readReportAddress(new URL(address, 'http://localhost').searchParams)

test('a link to a report asks what it was made for', () => {
  const scope = {
    kind: 'member',
    scope_id: 'bea@example.com',
    member_email: 'bea@example.com',
    compare_email: 'gil@example.com',
  } as const
  const query = { view: 'workload', basis: 'scheduled', from: '2026-01-05', threshold: 14, location: 'list:l' } as const
  const address = planningReportAddress({ workspace_id: 'w', scope, relation: 'owned' }, query)
  expect(read(address)).toMatchObject({ isPlanning: true, scope, relation: 'owned', query })
})

test('the report of a folder is about the work that is planned there', () => {
  expect(read('/Reports?report_scope=folder&report_id=f')).toMatchObject({
    isPlanning: true,
    scope: { kind: 'default' },
    query: { view: 'health', location: 'folder:f' },
  })
})

test('what an address gets wrong is left out of the question', () => {
  const { scope, status, due_day, query } = read(
    '/Reports?report_scope=team&status=lost&due=tomorrow&p_view=tarot&p_from=2026-02-31&p_threshold=-4&p_group=moon',
  )
  expect({ scope, status, due_day, query }).toEqual({
    scope: { kind: 'default' },
    status: 'open',
    due_day: '',
    query: { view: 'health' },
  })
})
