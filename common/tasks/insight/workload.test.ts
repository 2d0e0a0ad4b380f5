import { expect, test } from 'vitest'
import { loadOf, planWorkload, type WorkloadPerson } from '#common/tasks/insight/workload.ts'

const range = { from: '2026-01-05', to: '2026-01-09', withUnestimated: true, fallbackSec: 0 }
const task = (title: string, more: object) => ({ id: title, title, assignee_emails: ['ben@x.org'], ...more })

test('work counts for everybody who has it, as far as it falls into the range', () => {
  const tasks = [
    task('half', { start_date: '2026-01-08', due_date: '2026-01-11', time_estimate_minutes: 600 }),
    task('both', { due_date: '2026-01-05', time_estimate_minutes: 60, assignee_emails: ['ada@x.org', 'ben@x.org'] }),
    task('open', { due_date: '2026-01-06' }),
    task('later', { due_date: '2026-01-10', time_estimate_minutes: 60 }),
    task('undated', { time_estimate_minutes: 60 }),
  ]
  const summary = (rules: Partial<typeof range>) =>
    planWorkload(tasks, { ...range, ...rules }).users.map(({ email, tasks }) => [
      email,
      ...tasks.map(({ title, allocatedSec }) => `${title} ${allocatedSec}`),
    ])
  expect(summary({})).toEqual([
    ['ben@x.org', 'half 18000', 'both 3600', 'open null'],
    ['ada@x.org', 'both 3600'],
  ])
  expect(summary({ withUnestimated: false })[0]).not.toContain('open null')
  expect(summary({ fallbackSec: 7200 })[0]).toContain('open 7200')
})

test('somebody with very many tasks still has the load of all', () => {
  const many = Array.from({ length: 130 }, (_, at) =>
    task(`${at}`, { due_date: '2026-01-06', time_estimate_minutes: at === 129 ? undefined : 60 }),
  )
  const [ben] = planWorkload(many, range).users
  expect(ben!.tasks).toHaveLength(50)
  expect(loadOf(ben!, 1000)).toEqual({ allocated: 129 * 3600, capacity: 3_600_000, utilisation: null })
})

test.for<[(number | null)[], number | undefined, ReturnType<typeof loadOf>]>([
  [[18_000, 144_000], 40, { allocated: 162_000, capacity: 144_000, utilisation: 1.125 }],
  [[3600, null], 40, { allocated: 3600, capacity: 144_000, utilisation: null }],
  [[null], 40, { allocated: null, capacity: 144_000, utilisation: null }],
  [[3600], 0, { allocated: 3600, capacity: 0, utilisation: null }],
  [[3600], undefined, { allocated: 3600, capacity: null, utilisation: null }],
])('%j seconds in %s hours', ([seconds, hours, load]) => {
  const tasks = seconds.map((allocatedSec, at) => ({ id: `${at}`, title: '', allocatedSec }))
  const person: WorkloadPerson = { user: { name: 'Ben', email: 'ben@x.org' }, tasks }
  expect(loadOf(person, hours)).toEqual(load)
})
