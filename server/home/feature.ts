import { z } from 'zod'
import * as functions from '#common/home/functions.ts'
import { estimateDayLoad } from '#common/tasks/focus.ts'
import { countTasksByDueBucket, isTaskComplete } from '#common/tasks/taskStatusState.ts'
import { member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { fewAtOnce } from '#server/core/jobs/fewAtOnce.ts'

/** More than anybody has in hand. */
const ENOUGH = 5000

/** Every open page asks for these numbers now and then: they leave database connections to whoever saves something. */
const inLine = fewAtOnce(3)

export default feature(functions, f => {
  f.record('PersonalGoal', {
    home: 'person',
    fields: {
      title: z.string().trim().min(1).max(500),
      owner_email: z.string().trim().toLowerCase(),
      progress: z.number().min(0).max(100),
      status: z.enum(['active', 'done']),
    },
  })

  f.function('getWorkOverview', { input: { today: z.iso.date() }, access: member }, async ({ today }, c) => {
    const mine = { projection: 'task_count', limit: ENOUGH }
    const [made, assigned, openTasks] = await inLine(() =>
      Promise.all([
        c.withPartners.list('Task', { query: { created_by: c.caller.email }, ...mine }),
        c.withPartners.list('Task', { query: { assignee_emails: c.caller.email }, ...mine }),
        c.countOpen('Task'),
      ]),
    )
    const tasks = [...new Map([...made, ...assigned].map(task => [task.id, task])).values()]
    const isCurrent = ({ is_archived }: { is_archived?: boolean }) => !is_archived
    const current = tasks.filter(isCurrent)
    return {
      stats: countTasksByDueBucket(current, undefined, new Date(`${today}T12:00`)),
      assigned: assigned.filter(task => isCurrent(task) && !isTaskComplete(task)).length,
      // Whoever plans the work of others has made tasks that are not theirs to do.
      load: estimateDayLoad([...assigned, ...made.filter(({ assignee_email }) => !assignee_email)].filter(isCurrent), {
        today,
      }),
      openTasks,
    }
  })
})
