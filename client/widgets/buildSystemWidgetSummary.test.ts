import { expect, test } from 'vitest'
import { writeSnapshot } from '#client/core/native/widgetSnapshot.ts'
import { buildSystemWidgetSummary } from '#client/widgets/buildSystemWidgetSummary.ts'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const at = (time: string) => Date.parse(`2026-03-11T${time}`)
const now = at('10:00')
const everything = { tasks: true, meetings: true, calendar: true, create: true }
const filled = {
  language: 'en' as const,
  appearance: { accent: '#ff6b3d' },
  access: everything,
  tasks: { today: 3, overdue: 2, at: now - MINUTE },
  meetings: { starts: [at('08:00'), at('10:20'), at('10:20') + 24 * HOUR], at: now },
  inbox: { count: 100, partial: true, at: now },
  now,
}
const build = (change: Partial<Parameters<typeof buildSystemWidgetSummary>[0]> = {}) =>
  buildSystemWidgetSummary({ ...filled, ...change })

test('widgets show what is due, what comes next and what is new, for as long as that is true', () => {
  const { cards } = build()
  expect(cards.today).toMatchObject({ value: '3', label: 'Due today', detail: '2 overdue', warning: true })
  expect(cards.meetings).toMatchObject({
    label: 'Next meeting · Wed 11 Mar',
    detail: 'Meetings today · 2', // the one that is over counts too
    validUntil: at('10:20'),
  })
  expect(cards.inbox).toMatchObject({ value: '100+', label: 'Unread', validUntil: now + 2 * HOUR })
  expect(cards.quick!.actions.map(({ label }) => label)).toEqual(['New task', 'My Tasks', 'Calendar'])
  expect(build({ inbox: { count: 0, partial: false, at: now } }).cards.inbox).toMatchObject({
    value: '0',
    label: 'You’re caught up',
  })
  expect(writeSnapshot(build({ language: 'fa' }))).toContain('۳')
})

test.each([
  ['read more than two hours ago', { tasks: { today: 3, overdue: 2, at: now - 3 * HOUR } }],
  ['read before midnight', { tasks: { today: 3, overdue: 2, at: at('00:30') - HOUR }, now: at('00:30') }],
  ['not read', { tasks: null }],
])('what was %s is not shown', (_, change) => {
  expect(build(change).cards.today).toMatchObject({ value: '', label: 'Open Ririda to refresh', updated: '' })
})

test('whoever may not open an app finds only the way into the application there', () => {
  const { cards } = build({ access: { tasks: false, meetings: false, calendar: false, create: false } })
  const open = [{ label: 'Open Ririda', path: '/Inbox', icon: 'inbox' }]
  for (const card of [cards.today, cards.meetings, cards.inbox])
    expect(card).toMatchObject({ value: '', label: 'Unavailable in this workspace', path: '/Inbox', actions: open })
  expect(cards.quick!.actions).toEqual(open)
})

test('times are those of the person, and of the device where theirs is not known', () => {
  const timeOf = (timeZone?: string) => build({ timeZone }).cards.meetings!.value
  expect(timeOf('Asia/Tehran')).not.toBe(timeOf('America/New_York'))
  expect(timeOf('Nowhere/City')).toBe(timeOf())
})
