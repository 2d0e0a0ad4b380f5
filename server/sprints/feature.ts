import { z } from 'zod'
import * as functions from '#common/sprints/functions.ts'
import { SCRUM_EVENT_STATES, SCRUM_EVENT_TYPES, SPRINT_STATUSES } from '#common/sprints/records.ts'
import { type Access, may, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { followFolders, followLists } from '#server/sprints/followLists.ts'
import { legacySources, reconcileLegacy } from '#server/sprints/legacySprints.ts'
import { sprintCommand } from '#server/sprints/listCycles.ts'
import { saveScrumEvent } from '#server/sprints/saveScrumEvent.ts'
import { changeSprint, closeSprint, planSprint, startSprint } from '#server/sprints/spaceSprints.ts'

const text = z.string().nullish()
const event = z.object({
  id: z.string().min(1).max(100),
  type: z.enum(SCRUM_EVENT_TYPES),
  state: z.enum(SCRUM_EVENT_STATES).optional(),
  date: z.iso.date(),
  notes: z.string().max(10_000),
  meeting_id: text,
  doc_id: text,
  supersedes_id: text,
})

const name = z.string().trim().min(1).max(200)
const goal = z.string().trim().max(5000).nullish()
const id = z.string().min(1).max(100)
const plan = { name, goal, start_date: z.iso.date(), end_date: z.iso.date() }

/** Whoever may rename a list or a space also runs its sprints. */
const runs = {
  list: [on('List', 'list_id', 'EDIT'), may('lists.manage')],
  space: [on('Space', 'space_id', 'EDIT'), may('spaces.manage')],
  sprint: [on('Sprint', 'sprint_id', 'EDIT'), may('spaces.manage')],
} satisfies Record<string, Access<never>>

export default feature(functions, f => {
  // These change by the functions below, which keep to the rules of sprints.
  f.record('Sprint', {
    fields: {
      space_id: z.string(),
      name: z.string(),
      goal: text,
      status: z.enum(SPRINT_STATUSES),
      start_date: z.iso.date(),
      end_date: z.iso.date(),
      timezone: text,
      started_at: text,
      finished_at: text,
      closed_by: text,
      source_sprint_id: text,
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

  f.function(
    'sprintCommand',
    {
      input: {
        list_id: id,
        action: z.enum(['start', 'close']),
        expected_id: id.nullable(),
        goal: z.string().trim().max(500).optional(),
        start: z.iso.date().optional(),
        end: z.iso.date().optional(),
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
      access: [...runs.space, on('List', 'source_id', 'EDIT')],
    },
    reconcileLegacy,
  )
})
