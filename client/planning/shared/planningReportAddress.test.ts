import { expect, test } from 'vitest'
import { planningReportAddress } from '#client/planning/shared/planningReportAddress.ts'

const asked = (address: string) => Object.fromEntries(new URL(address, 'http://localhost').searchParams)

test('a link to a planning report names whose work it is about, and nothing that is not asked', () => {
  const workspace = { workspace_id: 'w' }
  expect(
    asked(planningReportAddress(workspace, { view: 'sprint', cycle: 'c', location: 'list:l', search: '' })),
  ).toEqual({
    workspace_id: 'w',
    planning: '1',
    relation: 'assigned',
    p_view: 'sprint',
    p_cycle: 'c',
    p_location: 'list:l',
  })
  const scope = { kind: 'member', member_email: 'bea@example.com' } as const
  expect(asked(planningReportAddress({ ...workspace, scope, relation: 'owned' }, {}))).toEqual({
    workspace_id: 'w',
    planning: '1',
    relation: 'owned',
    subject: 'bea@example.com',
    report_scope: 'member',
    report_id: 'bea@example.com',
  })
})
