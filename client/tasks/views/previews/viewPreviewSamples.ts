import { textIn } from '#client/tasks/views/previews/copy.ts'
import { addDays, toDayKey } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import type { WorkloadReport } from '#common/tasks/insight/workload.ts'
import { createDefaultStatuses } from '#common/tasks/statusWorkflow.ts'
import type { ViewType } from '#common/tasks/views/savedViews.ts'

/** Three tasks that do not exist, as the work of this person, for a picture of a view. */
export function viewPreviewSamples(language: Language, email: string, now = new Date()) {
  const t = textIn(language)
  const statuses = createDefaultStatuses().slice(0, 3)
  const today = toDayKey(now)
  const moment = now.toISOString()
  const stored = {
    workspace_id: null,
    created_by: email,
    created_date: moment,
    updated_date: moment,
    record_revision: moment,
  }
  const titles = [t('Review the request'), t('Prepare the plan'), t('Final review')]
  const tasks = titles.map((title, at): RecordOf<'Task'> => ({
    ...stored,
    id: `preview-task-${at}`,
    task_number: at + 1,
    title,
    status: statuses[at]!.value,
    priority: at === 1 ? 'high' : 'normal',
    start_date: addDays(today, at),
    due_date: addDays(today, at + 2),
    assignee_emails: [email],
  }))
  const viewOf = (type: ViewType): RecordOf<'View'> => ({
    ...stored,
    id: 'preview-view',
    name: '',
    type,
    scope_type: 'WORKSPACE',
    scope_id: '',
    is_private: false,
    is_protected: false,
    config_json: {},
  })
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
  const activities = tasks.map(({ id, title }) => ({ id, summary: title, createdAt: moment }))
  return { statuses, tasks, viewOf, today, workload, activities }
}
