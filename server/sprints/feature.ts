import { z } from 'zod'
import { SCRUM_EVENT_STATES, SCRUM_EVENT_TYPES, SPRINT_STATUSES } from '#common/sprints/records.ts'
import { feature } from '#server/core/feature.ts'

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

export default feature({}, f => {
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
  })
})
