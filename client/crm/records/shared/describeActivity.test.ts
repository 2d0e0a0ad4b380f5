import { expect, test } from 'vitest'
import { labelOfActivity, rowsOfActivity } from '#client/crm/records/shared/describeActivity.ts'

const stage = { stage_id: { from: 'offer', to: 'won' }, status: { from: 'OPEN', to: 'WON' } } as const

test.each([
  [{ status: { from: 'QUALIFIED', to: 'CONVERTED' } }, 'LEAD_CONVERTED', ['status']],
  [{ status: { from: 'ISSUED', to: 'ACCEPTED' } }, 'QUOTE_ACCEPTED', ['status']],
  [stage, 'UPDATED', ['stage_id']],
  [{ archived_at: { from: null, to: '2026-12-01T10:00:00Z' }, ...stage }, 'ARCHIVE', ['stage_id', 'archived_at']],
  [{ team_id: { from: null, to: 'sellers' } }, 'ASSIGNMENT_CHANGED', ['team_id']],
  [{ reader_emails: { from: [], to: ['cem@example.com'] } }, 'ACCESS_CHANGED', []],
  [{ description: { from: '', to: 'Wet' } }, 'UPDATED', []],
] as const)('%j is told as %s with %j', (changed, label, fields) => {
  const event = { kind: 'UPDATED', changed: changed as never } as const
  expect([labelOfActivity(event), rowsOfActivity(event).map(({ field }) => field)]).toEqual([label, fields])
})
