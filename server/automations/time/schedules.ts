import { belatedRun, daysOfRun, dueRuns, stepOf, upcomingRuns } from '#common/automations/schedule.ts'
import type { pauseAutomationUntil, skipNextAutomationRun } from '#common/automations/time/functions.ts'
import { isWorkday } from '#common/calendar/workSchedule.ts'
import { addDays, type Day } from '#common/core/days.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { ruleChanged } from '#server/automations/errors.ts'
import { countRunsByDay, forgetPlanned, isStillRunning, readPlanned, takeDate } from '#server/automations/queries.ts'
import { readSteered } from '#server/automations/rules/saveRule.ts'
import { contextFor, startRuns } from '#server/automations/runner/startRuns.ts'
import { changeEach } from '#server/automations/shared/changeEach.ts'
import { readProgress } from '#server/automations/shared/readProgress.ts'
import { goesByWorkdays, readWorkdays } from '#server/automations/shared/readWorkSchedule.ts'
import { MOST_RULES } from '#server/automations/shared/ruleQuota.ts'
import { nothingToSkip } from '#server/automations/time/errors.ts'
import type { Changing, Follower } from '#server/core/feature.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'

type Rule = RecordOf<'AutomationRule'>

interface Planned {
  workspace: string
  rule: string
  /** The instant of the schedule. */
  run: string
  /** The days that have their run then. */
  days?: Day[]
}
export const runSchedule = job<Planned>('runAutomationSchedule', { isOfPeople: true })

const MOST_DAYS_OFF = 60

const laterOf = (one: Date, other?: string | null) => (other && new Date(other) > one ? new Date(other) : one)

/** The next run of a rule, or none if it does not listen to the clock. */
async function findNext(c: Changing, rule: Rule, now = new Date()) {
  const { schedule } = rule.trigger_json
  if (rule.event !== 'schedule.due' || !schedule) return
  const works = await readWorkdays(c, rule.workspace_id!, schedule)
  const progress = await readProgress(c, rule.id, schedule)
  const [next] = upcomingRuns(schedule, laterOf(now, rule.paused_until), 1, works, progress)
  return next && { ...next, days: daysOfRun(schedule, next.day, works) }
}

type Next = Pick<NonNullable<Awaited<ReturnType<typeof findNext>>>, 'at' | 'days'>

async function plan(c: Changing, { id: rule, workspace_id }: Rule, next?: Next) {
  const workspace = workspace_id!
  forgetPlanned(c.queries, runSchedule.name, workspace, rule)
  if (!next) return
  const { at, days } = next
  await c.start(runSchedule, { workspace, rule, run: at.toISOString(), days }, { after: at })
}

const isOn = ({ is_active, approval_status }: Rule) => is_active && approval_status === 'APPROVED'

/** The rule as it is now, if it is still there. Whoever saves it waits until this transaction is over, and then plans it anew. */
async function holdRule(c: Changing, workspace: string, id: string) {
  const inside = c.systemIn(workspace)
  const [rule] = await inside.list('AutomationRule', { query: { id }, limit: 1 })
  return rule && inside.update('AutomationRule', id, () => ({}))
}

/**
 * Plans a rule anew. A run that waited only for the end of days off, and whose own day was none after all, comes as soon as people work and
 * the rule does not rest. `isChanged`: somebody has touched the rule, and not only its holidays or the end of its rest.
 */
async function renew(c: Changing, rule: Rule, isChanged = false) {
  const { schedule } = rule.trigger_json
  if (rule.event !== 'schedule.due' || !schedule) return plan(c, rule)
  const planned = await readPlanned(c.queries, runSchedule.name, rule.workspace_id!, rule.id)
  const now = new Date()
  const earlier = planned.find(({ run }) => new Date(run) > now)
  // What is due starts by itself.
  if (!isChanged && planned.length && !earlier) return
  const works = await readWorkdays(c, rule.workspace_id!, schedule)
  const next = await findNext(c, rule, now)
  if (!isChanged && earlier && works && !earlier.days) {
    // It was planned before these were noted, and may be for a day that has gone by.
    const at = new Date(earlier.run)
    if (isWorkday(works, clockIn(schedule.timezone, at).day) && !(next && next.at < at)) return
  }
  const rested = laterOf(now, rule.paused_until)
  // What comes while the rule rests is left out, and so is what would have come earlier today by a time that somebody has just chosen.
  const isWaiting = earlier && new Date(earlier.run) >= rested
  const { day: today } = clockIn(schedule.timezone, now)
  const days = isWaiting ? earlier.days?.filter(day => !isChanged || day < today) : undefined
  const isKept = next?.days.some(day => days?.includes(day))
  const at = !isKept && days && belatedRun(schedule, days, rested, works)
  await plan(c, rule, at ? { at, days } : next)
}

/**
 * Plans anew whenever a rule comes, comes back or runs at other times. There is never more than one plan for each. One that is off or deleted
 * keeps its plan, which then starts nothing: it says for which days the rule still waits, should it be on again by then.
 */
export const planSchedules: Follower<'AutomationRule'> = async (changes, c) => {
  for (const { id, action, changed, isRestored, workspaceId } of changes) {
    const { trigger_json, event, is_active, approval_status, paused_until } = changed
    const isMoved = action === 'created' || isRestored || trigger_json || event || is_active || approval_status
    if (action === 'deleted' || (!isMoved && !paused_until)) continue
    const rule = await c.systemIn(workspaceId).get('AutomationRule', id)
    // Whoever ends its rest early loses no run that has waited for that.
    if (isOn(rule)) await renew(c, rule, !!isMoved || !!rule.paused_until)
  }
}

export const moveSchedules = job<{ workspace: string }>('moveAutomationSchedules')

/** What runs only on working days goes by those that there are now. */
export const followWorkdays: Follower<'WorkspaceSchedule'> = async (changes, c) => {
  for (const { action, changed, workspaceId: workspace } of changes)
    if (action !== 'updated' || changed.holidays || changed.work_days) await c.start(moveSchedules, { workspace })
}

export async function planAnew({ workspace }: { workspace: string }, working: Working) {
  const query = { event: 'schedule.due', is_active: true, approval_status: 'APPROVED' } as const
  const rules = await working.change(c => c.systemIn(workspace).list('AutomationRule', { query, limit: MOST_RULES }))
  const moving = rules.filter(({ trigger_json: { schedule } }) => schedule && goesByWorkdays(schedule))
  await changeEach(working, moving, async ({ id }, c) => {
    const rule = await holdRule(c, workspace, id)
    if (rule && isOn(rule)) await renew(c, rule)
  })
}

/** Starts what is due, and what its schedule makes up for if no server ran at its time. Then it waits for the next one. */
export const startScheduled = ({ workspace, rule: id, run }: Planned, { change }: Working) =>
  change(async c => {
    const rule = await holdRule(c, workspace, id)
    const { schedule } = rule?.trigger_json ?? {}
    if (!rule || !isOn(rule) || !schedule) return
    const now = new Date()
    const about = { kind: 'Workspace', id: workspace } as const
    const context = await contextFor(c, workspace, rule)
    const event = { type: 'schedule.due', context, actor: null, about } as const
    // A holiday may have been entered since this was planned.
    const works = await readWorkdays(c, workspace, schedule)
    const due = dueRuns(schedule, new Date(run), now, works, await readProgress(c, id, schedule))
    const isAlone = schedule.overlap === 'SKIP'
    const isBusy = isAlone && due.length > 0 && (await isStillRunning(c.queries, id))
    const begun: Date[] = []
    // Of several at once, all but one would overlap.
    for (const at of isAlone ? due.slice(-1) : due) {
      const { day } = clockIn(schedule.timezone, at)
      if (await takeDate(c.queries, id, '', `${day} ${at.toISOString()}`, isBusy ? 0 : 1)) begun.push(at)
    }
    if (stepOf(schedule)) countRunsByDay(c.queries, id, addDays(run.slice(0, 10), -1))
    const reasons = isBusy ? ['The run before it is still going on.'] : undefined
    await startRuns(
      c,
      workspace,
      begun.map(at => ({ ...event, at, reasons })),
      [rule],
    )
    await plan(c, rule, await findNext(c, rule, now))
  })

export async function skipNext({ rule_id, base }: InputOf<typeof skipNextAutomationRun>, c: Changing) {
  const rule = await readSteered(c, rule_id)
  if (rule.record_revision !== base) throw ruleChanged()
  const [next] = await readPlanned(c.queries, runSchedule.name, c.caller.workspace, rule_id)
  const { trigger_json } = rule
  if (!next || !trigger_json.schedule) throw nothingToSkip()
  // Of several in a day, only this one is left out.
  if (stepOf(trigger_json.schedule)) return c.asSystem.update('AutomationRule', rule_id, { paused_until: next.run })
  const { day } = clockIn(trigger_json.schedule.timezone, new Date(next.run))
  // One that waits for the end of days off may have had its own long ago.
  const recent = addDays(day, -MOST_DAYS_OFF)
  const excludedDates = [...trigger_json.schedule.excludedDates.filter(each => each >= recent), ...(next.days ?? [day])]
  const schedule = { ...trigger_json.schedule, excludedDates }
  return c.asSystem.update('AutomationRule', rule_id, { trigger_json: { ...trigger_json, schedule } })
}

export async function pauseUntil({ rule_id, base, until }: InputOf<typeof pauseAutomationUntil>, c: Changing) {
  const rule = await readSteered(c, rule_id)
  if (rule.record_revision !== base) throw ruleChanged()
  return c.asSystem.update('AutomationRule', rule_id, { paused_until: until })
}
