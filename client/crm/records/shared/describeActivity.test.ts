/*
 * Checks by tables how changes are told: the name that stands for the whole change, and the
 * details listed under it. The first table is for records, the second for customers.
 */
import { expect, test } from 'vitest'
import {
  contactChanges,
  nameOfChange,
  nameOfCustomerChange,
  rowsOfChange,
} from '#client/crm/records/shared/describeActivity.ts'
import { fieldsOf } from '#common/crm/records/fields.ts'

/**
 * Winning a deal changes two fields at once, but only the stage should get a row.
 */
const stage = { stage_id: { from: 'offer', to: 'won' }, status: { from: 'OPEN', to: 'WON' } } as const

// A change can have a name and still no rows, as with readers or a description. In the case with
// `archived_at` written first, `stage_id` still leads, because rows follow the order of `fieldsOf`
// and not that of the change.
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

const phone = { kind: 'PHONE', value: '0451 1', normalized_value: '+494511' } as const
/**
 * Differs from `phone` in its label alone, so it counts as the same contact under another name.
 */
const office = { ...phone, label: 'Office' }
const mail = { kind: 'EMAIL', value: 'a@example.com', normalized_value: 'a@example.com' } as const
const name = { from: 'Linden', to: 'Linden Shipyard' }

// The more special names need a change of contacts alone and of one sort: adding the email while
// the phone goes, or changing the name too, gives `IDENTITY_UPDATED`. Additions are listed before
// removals, and null counts as an empty list.
test.each([
  [{ contact_points: { from: [phone], to: [phone, mail] } }, 'CONTACT_ADD', ['added a@example.com']],
  [{ contact_points: { from: [phone], to: [office] } }, 'CONTACT_LABEL', ['renamed 0451 1']],
  [{ contact_points: { from: [phone], to: [mail] } }, 'IDENTITY_UPDATED', ['added a@example.com', 'removed 0451 1']],
  [{ contact_points: { from: null, to: [phone] }, name }, 'IDENTITY_UPDATED', ['added 0451 1']],
  [{ name }, 'IDENTITY_UPDATED', []],
  [{ archived_at: { from: null, to: '2026-12-01T10:00:00Z' } }, 'ARCHIVE', []],
] as const)('of a customer, %j is told as %s with %j', (changed, name, contacts) =>
  expect([
    nameOfCustomerChange(changed),
    contactChanges(changed).map(({ became, contact }) => `${became} ${contact.value}`),
  ]).toEqual([name, contacts]),
)
