import { expect, test } from 'vitest'
import { nameOfChange, rowsOfChange } from '#client/crm/records/shared/describeActivity.ts'
import { fieldsOf } from '#common/crm/records/fields.ts'

const stage = { stage_id: { from: 'offer', to: 'won' }, status: { from: 'OPEN', to: 'WON' } } as const

test.each([
  ['LEAD', { status: { from: 'QUALIFIED', to: 'CONVERTED' } }, 'LEAD_CONVERTED', ['status']],
  ['QUOTE', { status: { from: 'ISSUED', to: 'ACCEPTED' } }, 'QUOTE_ACCEPTED', ['status']],
  ['DEAL', stage, 'UPDATED', ['stage_id']],
  [
    'DEAL',
    { archived_at: { from: null, to: '2026-12-01T10:00:00Z' }, ...stage },
    'ARCHIVE',
    ['stage_id', 'archived_at'],
  ],
  ['DEAL', { team_id: { from: null, to: 'sellers' } }, 'ASSIGNMENT_CHANGED', ['team_id']],
  ['DEAL', { reader_emails: { from: [], to: ['cem@example.com'] } }, 'ACCESS_CHANGED', []],
  ['TICKET', { description: { from: '', to: 'Wet' } }, 'UPDATED', []],
] as const)('of a %s, %j is told as %s with %j', (kind, changed, name, fields) =>
  expect([nameOfChange(changed), rowsOfChange(fieldsOf(kind), changed).map(({ field }) => field.name)]).toEqual([
    name,
    fields,
  ]),
)
