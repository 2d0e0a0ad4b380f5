import { sampleTasks } from '#client/tasks/shared/sampleTasks.ts'
import { textIn } from '#client/tasks/views/previews/copy.ts'
import { addDays, toDayKey } from '#common/core/days.ts'
import type { Language } from '#common/core/text/language.ts'
import type { WorkloadReport } from '#common/tasks/insight/workload.ts'
import { createDefaultStatuses } from '#common/tasks/statusWorkflow.ts'

/** Three tasks that do not exist, as the work of this person, for a picture of a view. */
export function viewPreviewSamples(language: Language, email: string, now = new Date()) {
  const t = textIn(language)
  const statuses = createDefaultStatuses().slice(0, 3)
  const today = toDayKey(now)
  const titles = [t('Review the request'), t('Prepare the plan'), t('Final review')]
  const tasks = sampleTasks(
    titles.map((title, at) => ({
      title,
      status: statuses[at]!.value,
      priority: at === 1 ? 'high' : 'normal',
      start_date: addDays(today, at),
      due_date: addDays(today, at + 2),
      assignee_emails: [email],
    })),
    now,
  )
  const workload: WorkloadReport = {
    range: { from: today, to: addDays(today, 7) },
    users: [
      {
        user: { name: email, email },
        tasks: tasks.map(({ id, task_number, title }) => ({
          id,
          taskNumber: task_number,
          title,
          allocatedSec: 6 * 3600,
        })),
      },
    ],
  }
  const activities = tasks.map(({ id, title }) => ({ id, summary: title, createdAt: now.toISOString() }))
  return { statuses, tasks, today, workload, activities }
}
