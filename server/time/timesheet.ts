import { hasPermission } from '#common/access/permissions.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import { addDays } from '#common/core/days.ts'
import { addDecimals } from '#common/core/decimals.ts'
import type { InputOf } from '#common/core/functions.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { instantIn } from '#common/core/text/timeZones.ts'
import type * as functions from '#common/time/functions.ts'
import { hasTaskPay, PAY_CURRENCIES, type Pay, type Payout, payoutOf, type TimeOn } from '#common/time/taskPay.ts'
import type { Timesheet, TimesheetEntries, TimesheetSearch, WorkedTask } from '#common/time/timesheet.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { type EntryPlace, listWork, sumTasks, sumWork, type TimeSearch } from '#server/time/queries.ts'

const PAGE = 100

/** More tasks than anybody has worked on. */
const all = 1_000_000

export const seesTeam = (c: Pick<Reading, 'caller'>) => hasPermission(c.caller.permissions, 'view_team_timesheets')

/** Which time of a period the caller may know of. */
function searchFor({ from, to, timeZone, member }: TimesheetSearch, { caller }: Reading): TimeSearch {
  const reader = normalizeEmail(caller.email)
  // Instants are stored with seconds or without them: up to the minute they all compare as texts.
  const minuteOf = (day: string) => instantIn(timeZone, day, '00:00').toISOString().slice(0, 16)
  return {
    workspace: caller.workspace,
    from: minuteOf(from),
    to: minuteOf(addDays(to, 1)),
    reader,
    person: seesTeam({ caller }) ? (member ?? null) : reader,
  }
}

/** All the time on these tasks, by anybody. They hold the sum themselves, unless they are gone by now or nobody has any time there. */
async function readWholes(ids: string[], c: Reading) {
  const wholes = new Map<string, TimeOn>()
  if (!ids.length) return wholes
  const tasks = await c.asSystem.lean('Task', ['id', 'logged_seconds'], { query: { id: ids }, limit: all })
  for (const { id, logged_seconds } of toRecords(tasks))
    if (logged_seconds) wholes.set(id, { seconds: logged_seconds, entries: 1 })
  const others = ids.filter(id => !wholes.has(id))
  if (others.length)
    for (const { task, ...whole } of await sumTasks(c.queries, c.caller.workspace, others)) wholes.set(task, whole)
  return wholes
}

const PAY_FIELDS = ['task_id', 'hourly_rate', 'fixed_amount', 'currency'] as const

/** What tasks pay: these, or all of them. */
async function readPays(c: Reading, ids?: string[]) {
  const stored = toRecords(await c.asSystem.lean('TaskPay', PAY_FIELDS, { query: { task_id: ids }, limit: all }))
  return new Map(stored.flatMap(({ task_id, ...pay }) => (hasTaskPay(pay) ? [[task_id, pay] as const] : [])))
}

/** What a part of the time on one of these tasks earns. Of an amount for all of it, that is a share of all time. */
async function openPayouts(pays: ReadonlyMap<string, Pay>, ids: string[], c: Reading) {
  const wholeOf = await readWholes(
    ids.filter(id => Number(pays.get(id)?.fixed_amount)),
    c,
  )
  return (task: string, part: TimeOn): Payout | null => {
    const pay = pays.get(task)
    return pay ? { amount: payoutOf(pay, part, wholeOf.get(task) ?? part), currency: pay.currency } : null
  }
}

const TASK_FIELDS = ['id', 'title', 'task_number', 'task_type', 'list_id', 'space_id'] as const

/** Some of the tasks may be closed to the caller, or gone. */
async function readTasks(ids: string[], c: Reading) {
  const search = { query: { id: ids }, limit: all }
  const [open, there] = await Promise.all([
    c.lean('Task', TASK_FIELDS, search),
    c.asSystem.lean('Task', ['id'], search),
  ])
  const tasks = new Map<string, WorkedTask>(toRecords(there).map(({ id }) => [id, { id, isClosedToMe: true }]))
  for (const task of toRecords(open)) tasks.set(task.id, task)
  return (id: string) => tasks.get(id) ?? { id }
}

const sumOf = <Field extends string>(rows: Record<Field, number>[], field: Field) =>
  rows.reduce((sum, row) => sum + row[field], 0)

export async function getTimesheet(
  { offset, isUnpaid = false, member, ...period }: InputOf<typeof functions.getTimesheet>,
  c: Reading,
): Promise<Timesheet> {
  // For most of the tasks that pay anything there is time to show: to read all of them at once is the quickest.
  const [everybodys, pays] = await Promise.all([sumWork(c.queries, searchFor(period, c)), readPays(c)])
  const isWhole = seesTeam(c)
  const times = isWhole && member ? everybodys.filter(({ person }) => person === member) : everybodys
  const byTask = groupBy(times, ({ task }) => task)
  const earned = await openPayouts(pays, [...byTask.keys()], c)
  const worked = [...byTask]
    .map(([id, some]) => {
      const time = { seconds: sumOf(some, 'seconds'), entries: sumOf(some, 'entries') }
      return { id, seconds: time.seconds, people: some.length, payout: earned(id, time), pay: pays.get(id) }
    })
    .sort((one, other) => other.seconds - one.seconds || (one.id < other.id ? -1 : 1))
  const unpaid = worked.filter(({ pay }) => !pay)
  const shown = isUnpaid ? unpaid : worked
  const page = shown.slice(offset, offset + PAGE)
  const taskOf = await readTasks(
    page.map(({ id }) => id),
    c,
  )
  const payouts = worked.flatMap(({ payout }) => payout ?? [])
  return {
    isWhole,
    seconds: sumOf(times, 'seconds'),
    billableSeconds: sumOf(times, 'billable'),
    payouts: PAY_CURRENCIES.flatMap(currency => {
      const some = payouts.filter(each => each.currency === currency)
      return some.length ? { currency, amount: addDecimals(some.map(({ amount }) => amount)) } : []
    }),
    tasks: page.map(({ id, pay, ...row }) => ({ ...row, task: taskOf(id), ...(isWhole && pay && { pay }) })),
    people: isWhole ? [...new Set(everybodys.map(({ person }) => person))] : [],
    total: shown.length,
    unpaid: unpaid.length,
  }
}

export async function getTimesheetEntries(
  { after, limit = PAGE, ...search }: InputOf<typeof functions.getTimesheetEntries>,
  c: Reading,
): Promise<TimesheetEntries> {
  const found = await listWork(c.queries, searchFor(search, c), limit + 1, after ? readPlace(after) : undefined)
  const rows = found.slice(0, limit)
  const last = rows.at(-1)
  const ids = [...new Set(rows.map(({ doc }) => doc.task_id))]
  const [pays, taskOf] = await Promise.all([readPays(c, ids), readTasks(ids, c)])
  const earned = await openPayouts(pays, ids, c)
  const me = normalizeEmail(c.caller.email)
  return {
    entries: rows.map(({ id, author, doc }) => {
      const { user_email, start_at, duration_seconds, is_billable, note, source, task_id } = doc
      const payout = earned(task_id, { seconds: duration_seconds, entries: 1 })
      const shown = { id, user_email, start_at, duration_seconds, is_billable, note, source }
      return { ...shown, task: taskOf(task_id), payout, isRemovable: [user_email, author].includes(me) }
    }),
    next: found.length > limit && last ? `${last.doc.start_at} ${last.id}` : null,
  }
}

function readPlace(text: string): EntryPlace {
  const [start_at = '', id = ''] = text.split(' ')
  return { start_at, id }
}
