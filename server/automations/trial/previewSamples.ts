import type { previewSampleTasks, TriedRule } from '#common/automations/trial/functions.ts'
import { judgeSample } from '#common/automations/trial/judgeSample.ts'
import type { InputOf } from '#common/core/functions.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { prioritiesForTask, toPriorityCatalog } from '#common/tasks/priorities.ts'
import { effectiveListStatuses } from '#common/tasks/statusWorkflow.ts'
import { judgeTried } from '#server/automations/trial/judgeTried.ts'
import type { Reading } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'

/** Where the tasks lie to which a rule listens, as far as the person may see it. */
async function readPlace({ scope_type, scope_id }: TriedRule, c: Reading) {
  const list = scope_type === 'LIST' && scope_id ? await c.get('List', scope_id) : undefined
  const space_id = scope_type === 'SPACE' ? scope_id : list?.space_id
  const space = space_id ? (await c.list('Space', { query: { id: space_id } }))[0] : undefined
  const names = Object.fromEntries([list, space].flatMap(place => (place ? [[place.id, place.name]] : [])))
  return { place: { space_id, list_id: list?.id }, names, statuses: effectiveListStatuses(space?.statuses, list?.id) }
}

/** Tries a rule on tasks that nobody has. */
export async function previewSamples({ rule, samples, today }: InputOf<typeof previewSampleTasks>, c: Reading) {
  const timeZone = await readTimeZone(c.queries, c.caller.workspace)
  const { place, names, statuses } = await readPlace(rule, c)
  const workflows = await c.list('PriorityWorkflow', { limit: 10_000 })
  const around = {
    place,
    names,
    statuses,
    priorities: prioritiesForTask(toPriorityCatalog(workflows), place),
    today,
    // The samples count from the day on which the person sees them.
    now: instantIn(timeZone, today, clockIn(timeZone, new Date()).time),
    timeZone,
    actor: c.caller.email,
    me: rule.run_as_user_email || c.caller.email,
  }
  return { results: judgeTried(c, budget => samples.map(sample => judgeSample(rule, sample, around, budget))) }
}
