import { dueRuns, stepOf, upcomingRuns } from '#common/automations/schedule.ts'
import type { pauseAutomationUntil, skipNextAutomationRun } from '#common/automations/time/functions.ts'
import { addDays } from '#common/core/days.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { ruleChanged } from '#server/automations/errors.ts'
import { forgetPlanned, forgetRuns, isStillRunning, takeDate } from '#server/automations/queries.ts'
import { readSteered } from '#server/automations/rules/saveRule.ts'
import { contextFor, startRuns } from '#server/automations/runner/startRuns.ts'
import { readWorkdays } from '#server/automations/shared/readWorkSchedule.ts'
import { nothingToSkip } from '#server/automations/time/errors.ts'
import type { Changing, Follower } from '#server/core/feature.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'

type Rule = RecordOf<'AutomationRule'>

interface Planned {
  workspace: string
  rule: string
  /** The instant of the schedule. */
  run: string
}
export const runSchedule = job<Planned>('runAutomationSchedule', { isOfPeople: true })

const laterOf = (one: Date, other?: string | null) => (other && new Date(other) > one ? new Date(other) : one)

/** The next run of a rule, or none if it does not listen to the clock. */
async function findNext(c: Changing, rule: Rule, now = new Date()) {
  const { schedule } = rule.trigger_json
  if (rule.event !== 'schedule.due' || !schedule) return
  return upcomingRuns(
    schedule,
    laterOf(now, rule.paused_until),
    1,
    await readWorkdays(c, rule.workspace_id!, schedule),
  )[0]
}

async function plan(c: Changing, rule: Rule, now?: Date) {
  const workspace = rule.workspace_id!
  forgetPlanned(c.queries, runSchedule.name, workspace, rule.id)
  const next = rule.is_active && rule.approval_status === 'APPROVED' ? await findNext(c, rule, now) : undefined
  if (next) await c.start(runSchedule, { workspace, rule: rule.id, run: next.at.toISOString() }, { after: next.at })
}

/** Plans anew whenever a rule changes or comes back. There is never more than one plan for each. */
export const planSchedules: Follower<'AutomationRule'> = async (changes, c) => {
  for (const { id, action, workspaceId } of changes)
    if (action === 'deleted') forgetPlanned(c.queries, runSchedule.name, workspaceId, id)
    else await plan(c, await c.systemIn(workspaceId).get('AutomationRule', id))
}

/** Starts what is due, and what its schedule makes up for if no server ran at its time. Then it waits for the next one. */
export const startScheduled = ({ workspace, rule: id, run }: Planned, { change }: Working) =>
  change(async c => {
    const [rule] = await c.systemIn(workspace).list('AutomationRule', { query: { id }, limit: 1 })
    if (!rule?.is_active || rule.approval_status !== 'APPROVED' || !(await takeDate(c.queries, id, '', run))) return
    const now = new Date()
    forgetRuns(c.queries, id, addDays(run.slice(0, 10), -1))
    const about = { kind: 'Workspace', id: workspace } as const
    const context = await contextFor(c, workspace, rule)
    const event = { type: 'schedule.due', context, actor: null, about } as const
    const { schedule } = rule.trigger_json
    // A holiday may have been entered since this was planned.
    const due = schedule ? dueRuns(schedule, new Date(run), now, await readWorkdays(c, workspace, schedule)) : []
    if (schedule?.overlap !== 'SKIP')
      await startRuns(
        c,
        workspace,
        due.map(() => event),
        [rule],
      )
    else if (due.length) {
      // Of several at once, all but one would overlap.
      const reasons = (await isStillRunning(c.queries, id)) ? ['The run before it is still going on.'] : undefined
      await startRuns(c, workspace, [{ ...event, reasons }], [rule])
    }
    await plan(c, rule, now)
  })

export async function skipNext({ rule_id, base }: InputOf<typeof skipNextAutomationRun>, c: Changing) {
  const rule = await readSteered(c, rule_id)
  if (rule.record_revision !== base) throw ruleChanged()
  const next = await findNext(c, rule)
  const { trigger_json } = rule
  if (!next || !trigger_json.schedule) throw nothingToSkip()
  // Of several in a day, only this one is left out.
  if (stepOf(trigger_json.schedule))
    return c.asSystem.update('AutomationRule', rule_id, { paused_until: next.at.toISOString() })
  const today = clockIn(trigger_json.schedule.timezone, new Date()).day
  const excludedDates = [...trigger_json.schedule.excludedDates.filter(day => day >= today), next.day]
  const schedule = { ...trigger_json.schedule, excludedDates }
  return c.asSystem.update('AutomationRule', rule_id, { trigger_json: { ...trigger_json, schedule } })
}

export async function pauseUntil({ rule_id, base, until }: InputOf<typeof pauseAutomationUntil>, c: Changing) {
  const rule = await readSteered(c, rule_id)
  if (rule.record_revision !== base) throw ruleChanged()
  return c.asSystem.update('AutomationRule', rule_id, { paused_until: until })
}
