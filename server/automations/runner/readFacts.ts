import { conditionFieldEntry } from '#common/automations/catalogue/conditionFields.ts'
import type { ConditionFacts } from '#common/automations/model/conditionFacts.ts'
import { flattenConditions } from '#common/automations/model/conditionGroups.ts'
import type { AutomationEvent } from '#common/automations/model/event.ts'
import type { ConditionMember } from '#common/automations/model/rule.ts'
import type { RecordOf } from '#common/core/records.ts'
import { prioritiesForTask, toPriorityCatalog } from '#common/tasks/priorities.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'
import { effectiveListStatuses } from '#common/tasks/statusWorkflow.ts'
import { type Inside, offeredFacts } from '#server/automations/shared/facts.ts'
import type { Reading } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'
import { findNamed } from '#server/core/reach/colleagues.ts'
import { findTaskFields } from '#server/fields/shared/findTaskFields.ts'

interface Asked {
  event: AutomationEvent
  task: string | null | undefined
  /** What is to be judged. Nothing is read of which these ask nothing. */
  conditions: (ConditionMember | null | undefined)[]
  /** Filters of events name statuses too. */
  fields?: string[]
  /** And custom fields. */
  customFields?: (string | null | undefined)[]
  /** The one to whom alone the task belongs. */
  account?: string
}

/** Reads what conditions ask about, as the system: they hold or not, whoever reads the answer. */
export async function readFacts(
  c: Pick<Reading, 'systemIn' | 'queries'>,
  workspace: string,
  { event, task: id, conditions, fields = [], customFields = [], account }: Asked,
): Promise<Omit<ConditionFacts, 'me'>> {
  const inside = c.systemIn(workspace, account)
  const single = conditions.flatMap(flattenConditions)
  const asked = new Set([...fields, ...single.map(({ field }) => field)])
  const named = single.flatMap(({ fieldKey, metaKey, valueFieldKey }) => [fieldKey, metaKey, valueFieldKey])
  const keys = [...new Set([...customFields, ...named])].filter(key => !!key) as string[]
  const asks = (...names: string[]) => names.some(name => asked.has(name))
  const [timeZone, [task]] = await Promise.all([
    readTimeZone(c.queries, workspace),
    id ? inside.list('Task', { query: { id } }) : [],
  ])
  const [statuses, minutesInStatus, names, priorities, actorRole, ownFields, ...others] = await Promise.all([
    task && asks('status', 'time_in_status') ? readStatuses(inside, task) : undefined,
    task && asks('time_in_status') ? readMinutes(inside, task) : undefined,
    readNames(inside, event, task, asked),
    task && asks('priority') ? readPriorities(inside, task) : undefined,
    event.actor && asks('current_user_role') ? readRole(c, workspace, event.actor) : undefined,
    task ? findTaskFields(inside, task, keys) : [],
    ...offeredFacts.flatMap(({ fields, read }) => (asks(...fields) ? read({ event, task }, inside) : [])),
  ])
  const known = {
    task,
    changed: event.changed,
    context: event.context,
    actor: event.actor,
    now: new Date(),
    timeZone,
    statuses,
    priorities,
    fields: ownFields,
    names,
    minutesInStatus,
    actorRole,
  }
  return Object.assign(known, ...others) as typeof known
}

export async function readStatuses(inside: Inside, { space_id, list_id }: Partial<RecordOf<'Task'>>) {
  const [space] = space_id ? await inside.list('Space', { query: { id: space_id } }) : []
  return effectiveListStatuses(space?.statuses, list_id)
}

async function readPriorities(inside: Inside, task: RecordOf<'Task'>) {
  const workflows = await inside.list('PriorityWorkflow', { limit: 10_000 })
  return prioritiesForTask(toPriorityCatalog(workflows), task)
}

/** How long a task has been in each status so far. */
async function readMinutes(inside: Inside, { id, created_date, status }: RecordOf<'Task'>) {
  const query = { task_id: id, field: 'status' }
  const changes = await inside.list('ActivityLog', { query, sort: 'created_date', limit: 10_000 })
  const minutes: Record<string, number> = {}
  let since = Date.parse(created_date)
  const add = (status: unknown, until: number) => {
    const key = statusKey(status)
    minutes[key] = (minutes[key] ?? 0) + (until - since) / 60_000
    since = until
  }
  for (const change of changes) add(change.from, Date.parse(change.created_date))
  add(status, Date.now())
  return minutes
}

async function readNames(
  inside: Inside,
  { context }: AutomationEvent,
  task: RecordOf<'Task'> | undefined,
  asked: ReadonlySet<string>,
) {
  const found = await Promise.all(
    [...asked].map(async field => {
      const { of, named } = conditionFieldEntry(field) ?? {}
      const id = of && (context[of] ?? (task as Partial<Record<string, unknown>> | undefined)?.[of])
      return named && typeof id === 'string' && id ? inside.list(named, { query: { id } }) : []
    }),
  )
  return Object.fromEntries(found.flat().map(record => [record.id, String(Object(record).name ?? '')]))
}

async function readRole(c: Pick<Reading, 'systemIn' | 'queries'>, workspace: string, email: string) {
  const person = await findNamed(c.queries, workspace, email)
  const role = person?.principals.find(principal => principal.startsWith('ROLE:'))?.slice(5)
  const [found] = role ? await c.systemIn(workspace).list('Role', { query: { id: role } }) : []
  return person?.isOwner ? 'Owner' : found?.name
}
