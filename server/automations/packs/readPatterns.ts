import type { readAutomationPatterns } from '#common/automations/packs/functions.ts'
import { addDays } from '#common/core/days.ts'
import type { AnswerOf } from '#common/core/functions.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import type { Reading } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'

/** Says what the work of a workspace looks like, as far as the caller may read it. */
export async function readPatterns(c: Reading): Promise<AnswerOf<typeof readAutomationPatterns>> {
  const today = clockIn(await readTimeZone(c.queries, c.caller.workspace), new Date()).day
  const [[tasks], lists, spaces] = await Promise.all([
    c.group('Task', {
      counts: {
        overdue: [
          { field: 'due_date', texts: ['', addDays(today, -1)], isRange: true },
          { field: 'is_completed', texts: ['true'], isNot: true },
        ],
        bugs: [{ field: 'task_type', texts: ['bug'] }],
        inReview: [{ field: 'status', texts: ['review'] }],
        archived: [{ field: 'is_archived', texts: ['true'] }],
        unassigned: [{ field: 'assignee_emails', texts: [''] }],
      },
    }),
    c.list('List', { limit: 1_000 }),
    c.list('Space', { limit: 1_000 }),
  ])
  const { overdue = 0, bugs = 0, inReview = 0, archived = 0, unassigned = 0 } = tasks?.counts ?? {}
  return {
    tasks: { overdue, bugs, inReview, archived, unassigned },
    places: [...lists, ...spaces].map(({ name }) => name),
  }
}
