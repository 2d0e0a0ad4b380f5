/*
 * Collects what a planning report is made of and has it composed, here or by composeLargePlan if
 * there is much of it. The places and sprints come first, because the query takes its defaults
 * from them. The finished query then settles which sprint, which hours and which lost time are
 * read. What the caller may not see is left out before composing starts.
 */
import type { Day } from '#common/core/days.ts'
import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/planning/functions.ts'
import { planningSum } from '#common/planning/planningDays.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'
import { planningQueryDefaults } from '#common/planning/planningQueryDefaults.ts'
import type { PlanningReport } from '#common/planning/planningReport.ts'
import { nameApart } from '#common/spaces/nameApart.ts'
import { findPutAway, liesPutAway, putAwayWithin } from '#common/spaces/putAway.ts'
import type { Reading } from '#server/core/feature.ts'
import { personOf } from '#server/core/personOf.ts'
import { composeLargePlan } from '#server/planning/composeLargePlan.worker.ts'
import { composePlan, type PlanSources } from '#server/planning/composePlan.ts'
import { dayIn } from '#server/planning/dayIn.ts'
import { type LostTime, readLostTime } from '#server/planning/queries.ts'
import { cyclesOf, readPlanningData, rowsOf } from '#server/planning/readPlanningData.ts'
import { ALL, findScope, lostTimeOf, readReportScopes } from '#server/planning/reportScopes.ts'
import { readOutcome } from '#server/planning/sprintOutcomes.ts'
import { sprintWindow } from '#server/planning/sprintReport.ts'

type Request = InputOf<typeof functions.getPlanningReport>

/** So many tasks, hours and events are through sooner than a worker has started. */
const FEW = 2000

/** Whether it matters who has logged time and when. */
const asksForHours = ({ view, basis, group, from, to, person, team, exclusive_team }: PlanningQuery) =>
  view === 'time' || basis === 'logged' || group === 'person' || !!(from || to || person || team || exclusive_team)

/** Only tasks that the caller may open are planned with: a plan needs their titles. */
export async function readPlanningReport(request: Request, c: Reading): Promise<PlanningReport> {
  const { relation, include_subtasks, timeZone, calendar = 'gregorian', offset = 0, limit = 50 } = request
  // The day is that of the request's time zone: at 23:30 UTC it is already tomorrow in Berlin.
  const today: Day = dayIn(timeZone)(new Date().toISOString())
  // A task that is gone can't be found by the scope's search, so `isOfScope` tells by the time
  // entry itself whether it belongs to the report.
  const readScope = async () => {
    const scopes = await readReportScopes({}, c)
    const scope = await findScope(request, relation, scopes, c)
    return { ...scope, isOfScope: lostTimeOf(scope, scopes) }
  }
  // None of these needs another's result. A default report has no scope, hence no search, and lost
  // time from any place passes.
  const [scope, lists, folders, spaces, teams, sprints] = await Promise.all([
    request.kind === 'default' ? null : readScope(),
    c.list('List', { sort: 'name', limit: ALL }),
    c.list('Folder', { sort: 'name', limit: ALL }),
    c.list('Space', { sort: 'name', limit: ALL }),
    c.list('Team', { sort: 'name', limit: ALL }),
    c.list('Sprint', { limit: ALL }),
  ])
  const data: PlanSources['data'] = {
    today,
    lists: lists.map(({ id, name, space_id, folder_id }) => ({ id, name, space: space_id, folder: folder_id ?? '' })),
    teams: teams.map(({ id, member_emails }) => ({ id, members: member_emails })),
    cycles: cyclesOf(lists, sprints),
  }
  // The request can only switch subtasks off here. With include_subtasks set, the query's own
  // choice stands.
  const query = planningQueryDefaults(data, { ...request.query, ...(!include_subtasks && { subtasks: false }) })
  const isSprint = query.view === 'sprint'
  // Null both for other views and for a sprint that isn't found. With a cycle, readPlanningData
  // goes by the sprint and ignores the search; without one it uses the search.
  const cycle = (isSprint && data.cycles.find(({ id }) => id === query.cycle)) || null
  const window = isSprint ? sprintWindow({ cycle, query, today, timeZone }) : null
  // A kept outcome has to be there before this call, since its tasks and events are then used in
  // place of reading them anew.
  const read = await readPlanningData(c, {
    search: scope?.search,
    cycle,
    withHours: asksForHours(query),
    sprintFrom: window?.from ?? null,
    outcome: cycle ? await readOutcome(c, cycle) : undefined,
  })

  const lost = query.view === 'time' ? await readLostTime(c.queries, c.caller.workspace) : []
  // Without the right to see the team's timesheets, `isWhole` is false and just the caller's own
  // entries remain.
  const isMeant = (time: LostTime) =>
    (read.isWhole || time.user_email === c.caller.email) && (scope?.isOfScope(time) ?? true)

  const [place = ''] = (query.location ?? '').split(':')
  const away = putAwayWithin(place, putAwayWithin(request.kind, findPutAway(lists, folders, spaces)))
  // A list carries its own id as `id`, but liesPutAway is given it as `list_id`, as a task would
  // have it.
  const putAway = lists.filter(list => liesPutAway({ ...list, list_id: list.id }, away))

  const named = ({ id, name }: { id: string; name: string }) => ({ id, name })
  const folderNames = nameApart(folders, spaces)
  const listNames = nameApart(lists, [...spaces, ...folders])
  // The choice `__none` is not a person, so `people` falls back to those of the scope.
  // `withPersonal` is true without a scope or without a list of people, and false for a team or
  // where the people named leave out the caller.
  const sources: PlanSources = {
    query,
    timeZone,
    calendar,
    offset,
    limit,
    data,
    putAway: putAway.map(({ id }) => id),
    choices: {
      spaces: spaces.map(named),
      folders: folders.map(({ id, space_id }) => ({ id, name: folderNames.get(id)!, space_id })),
      lists: lists.map(({ id, space_id, folder_id }) => ({
        id,
        name: listNames.get(id)!,
        space_id,
        folder_id: folder_id ?? '',
      })),
      teams: teams.map(named),
    },
    people: query.person && query.person !== '__none' ? [query.person] : (scope?.people ?? undefined),
    withPersonal: scope?.scope.kind !== 'team' && scope?.people?.includes(c.caller.email) !== false,
    window,
    lost: lost.filter(isMeant),
    read,
  }
  const rows = rowsOf(read)
  // Counts tasks, hours, events and deletions together: 2000 are composed here, 2001 are not. For
  // the larger ones `splice(0)` empties the arrays inside `read`, so `sources` goes along without
  // its texts and they travel separately. `of` is the position in `rows` that each text came from,
  // so the order in rowsOf matters. After this, `sources` can't be composed here any more.
  if (planningSum(rows.map(({ count }) => count)) <= FEW) return composePlan(sources)
  const texts = rows.flatMap((each, of) => each.texts.splice(0).map(text => ({ of, text })))
  return composeLargePlan(personOf(c), sources, undefined, texts)
}
