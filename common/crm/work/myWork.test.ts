/*
 * Checks the order in which `arrangeWork` lists a person's work, and the reason that it gives for
 * each place. One mixed list of deals, tickets and a lead goes in, with a fixed day, time and set
 * of deadlines. The results are compared by title, first for what is overdue and then for the
 * whole order.
 */
import { expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import { arrangeWork } from '#common/crm/work/myWork.ts'

test('work begins with what is late or urgent, and then with what has waited longest', () => {
  // The cast lets most records go without an id, so that they find no deadline in the map.
  const record = (title: string, fields: Partial<RecordOf<'CrmRecord'>>) =>
    ({
      title,
      kind: 'TICKET',
      status: 'OPEN',
      created_date: '2026-03-01T08:00:00Z',
      ...fields,
    }) as RecordOf<'CrmRecord'>
  const deal = (title: string, expected_close?: string) => record(title, { kind: 'DEAL', expected_close })
  // The first is urgent and must still come last: waiting for the customer is looked at before
  // priority.
  const records = [
    record('waits for the customer', { status: 'WAITING_CUSTOMER', priority: 'URGENT' }),
    deal('some day'),
    deal('next month', '2026-04-20'),
    record('newer ticket', { created_date: '2026-03-09T08:00:00Z' }),
    record('older ticket', { priority: 'NORMAL' }),
    deal('this week', '2026-03-14'),
    record('new lead', { kind: 'LEAD', status: 'NEW' }),
    deal('today', '2026-03-10'),
    record('promised for the evening', { id: 'evening' }),
    record('not answered in time', { id: 'missed' }),
    record('urgent', { priority: 'URGENT' }),
    deal('late', '2026-03-09'),
  ]
  const deadlines = new Map([
    ['evening', '2026-03-10T18:00:00Z'],
    ['missed', '2026-03-10T09:00:00Z'],
  ])
  // At 10:00 the deadline of 09:00 has passed, which gives rank 0, while that of 18:00 gives rank
  // 5.
  const promised = { now: '2026-03-10T10:00:00Z', deadlines }
  const work = arrangeWork(records, '2026-03-10', promised)
  expect(work.flatMap(({ record, isOverdue }) => (isOverdue ? record.title : []))).toEqual([
    'late',
    'not answered in time',
  ])
  // Within a rank the earlier `since` wins: the evening of 10 March comes before the deal of 14
  // March, both of rank 5.
  expect(work.map(({ record, reason }) => `${record.title}: ${reason}`)).toEqual([
    'late: overdue',
    'not answered in time: promised',
    'urgent: priority',
    'today: closing',
    'new lead: new',
    'promised for the evening: promised',
    'this week: closing',
    'older ticket: open',
    'newer ticket: open',
    'next month: closing',
    'some day: undated',
    'waits for the customer: status',
  ])
})
