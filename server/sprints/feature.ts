import { z } from 'zod'
import { hasPermission } from '#common/access/permissions.ts'
import type { Records } from '#common/core/records.ts'
import * as functions from '#common/sprints/functions.ts'
import { SCRUM_EVENT_STATES, SCRUM_EVENT_TYPES, SPRINT_STATUSES } from '#common/sprints/records.ts'
import { leadsScrum } from '#common/sprints/scrumRules.ts'
import { type Access, may, member, on, type Rule } from '#server/core/access.ts'
import { forbidden } from '#server/core/errors.ts'
import { feature } from '#server/core/feature.ts'
import { day, id, name } from '#server/core/inputs.ts'
import { followReturns } from '#server/core/records/followReturns.ts'
import { followFolders, followLists, followReturned } from '#server/sprints/followLists.ts'
import { legacySources, reconcileLegacy } from '#server/sprints/legacySprints.ts'
import { sprintCommand } from '#server/sprints/listCycles.ts'
import { saveScrumEvent } from '#server/sprints/saveScrumEvent.ts'
import {
  changeSprint,
  closeSprint,
  planSprint,
  readFollowedSprints,
  startSprint,
} from '#server/sprints/spaceSprints.ts'

const text = z.string().nullish()
const event = z.object({
  id: z.string().min(1).max(100),
  type: z.enum(SCRUM_EVENT_TYPES),
  state: z.enum(SCRUM_EVENT_STATES).optional(),
  date: day,
  notes: z.string().max(10_000),
  meeting_id: text,
  doc_id: text,
  supersedes_id: text,
})

const size = z.object({ tasks: z.number(), points: z.number() })
const goal = z.string().trim().max(5000).nullish()
const plan = { name, goal, start_date: day, end_date: day }

/** Whoever manages spaces runs their sprints, and so do the Scrum Master and the Product Owner of this one. */
async function checkLead(space: string, c: Parameters<Rule<unknown>['check']>[1]) {
  const { doc } = (await c.check('Space', space, 'EDIT')) as { doc: Records['Space'] }
  if (!hasPermission(c.caller.permissions, 'spaces.manage') && !leadsScrum(doc, c.caller.email)) throw forbidden()
}
const leadsSpace: Rule<{ space_id: string }> = {
  needs: 'workspace',
  check: ({ space_id }, c) => checkLead(space_id, c),
}
const leadsSprint: Rule<{ sprint_id: string }> = {
  needs: 'workspace',
  async check({ sprint_id }, c) {
    const { doc } = (await c.check('Sprint', sprint_id, 'EDIT')) as { doc: Records['Sprint'] }
    await checkLead(doc.space_id, c)
  },
}

const runs = {
  list: [on('List', 'list_id', 'EDIT'), may('lists.manage')],
  space: [member, on('Space', 'space_id', 'EDIT'), leadsSpace],
  sprint: [member, on('Sprint', 'sprint_id', 'EDIT'), leadsSprint],
} satisfies Record<string, Access<never>>

export default feature(functions, f => {
  // These change by the functions below, which keep to the rules of sprints.
  f.record('Sprint', {
    fields: {
      space_id: z.string(),
      name: z.string(),
      goal: text,
      status: z.enum(SPRINT_STATUSES),
      start_date: day,
      end_date: day,
      timezone: text,
      started_at: text,
      finished_at: text,
      closed_by: text,
      source_sprint_id: text,
      result: z.object({ committed: size, completed: size, remaining: size }).optional(),
      ceremonies: z.array(event).optional(),
    },
    parent: 'Space',
    read: 'VIEW',
    write: 'SYSTEM',
    index: ['source_sprint_id'],
  })
  f.record('SprintBoundary', {
    fields: {
      list_id: z.string(),
      cycle_id: z.string(),
      boundary: z.enum(['open', 'close']),
      at: z.string(),
      tasks: z.array(z.object({ id: z.string(), completed: z.boolean(), points: z.number().nullable() })),
    },
    parent: 'List',
    read: 'MANAGE',
    write: 'SYSTEM',
    isUnwatched: true,
  })

  f.follow('List', followLists)
  f.follow('Folder', followFolders)
  followReturns(f, followReturned)

  f.function(
    'sprintCommand',
    {
      input: {
        list_id: id,
        action: z.enum(['start', 'close']),
        expected_id: id.nullable(),
        goal: z.string().trim().max(500).optional(),
        start: day.optional(),
        end: day.optional(),
      },
      access: runs.list,
    },
    sprintCommand,
  )
  f.function(
    'planSprint',
    { input: { ...plan, space_id: id, source_sprint_id: id.nullish() }, access: runs.space, once: 'SPRINT' },
    planSprint,
  )
  f.function('readFollowedSprints', { input: { space_id: id }, access: runs.space }, readFollowedSprints)
  f.function(
    'changeSprint',
    {
      input: { ...z.object(plan).partial().shape, sprint_id: id },
      access: runs.sprint,
    },
    changeSprint,
  )
  f.function('startSprint', { input: { sprint_id: id }, access: runs.sprint }, startSprint)
  f.function(
    'closeSprint',
    {
      input: {
        sprint_id: id,
        outcome: z.enum(['finished', 'cancelled']),
        unfinished_to: id.nullable(),
        next: z.object(plan).optional(),
      },
      access: runs.sprint,
      once: 'SPRINT_END',
    },
    closeSprint,
  )
  f.function(
    'saveScrumEvent',
    { input: { sprint_id: id, event }, access: on('Sprint', 'sprint_id', 'EDIT') },
    saveScrumEvent,
  )
  f.function('legacySources', { input: { space_id: id }, access: runs.space }, legacySources)
  f.function(
    'reconcileLegacy',
    {
      input: {
        space_id: id,
        kind: z.literal('list'),
        source_id: id,
        sprint_id: id.nullable(),
        apply: z.boolean(),
        fingerprint: z.string().max(100).nullish(),
      },
      access: [on('Space', 'space_id', 'EDIT'), may('spaces.manage'), on('List', 'source_id', 'EDIT')],
    },
    reconcileLegacy,
  )
})
