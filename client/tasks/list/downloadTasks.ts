import { readAll } from '#client/core/data/readAll.ts'
import { downloadBlob } from '#client/core/files/downloads.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SearchOf } from '#common/core/search.ts'
import type { Language } from '#common/core/text/language.ts'
import { describeTaskPriority, type TaskPriority } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption, type StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { tasksToCsv } from '#common/tasks/tasksToCsv.ts'
import { taskTypeLabel } from '#common/tasks/types/taskTypes.ts'
import type { TaskViewField } from '#common/tasks/viewPreferences.ts'

/** What of some tasks goes into a file: those that fit, and how the file is called. */
export interface DownloadedTasks {
  name: string
  /** Where they lie: their priorities follow each other as they do there. */
  place: { list_id?: string | null; space_id?: string | null }
  search: Omit<SearchOf<'Task'>, 'limit'>
}

interface Table {
  /** The columns that show, and what all of them are called. */
  fields: readonly string[]
  catalogue: readonly TaskViewField[]
  statuses: readonly StatusRecord[]
  /** Among which a task chooses. */
  prioritiesOf: (task: RecordOf<'Task'>) => readonly TaskPriority[]
  types: Parameters<typeof taskTypeLabel>[2]
  language: Language
}

/** Saves tasks as a table for spreadsheets. */
export async function downloadTasks({ name, search }: Omit<DownloadedTasks, 'place'>, table: Table) {
  const { fields, catalogue, statuses, prioritiesOf, types, language } = table
  const tasks = await readAll('Task', { ...search, projection: 'task_list' })
  const rows = tasks.map(task => ({
    ...task,
    task_type: taskTypeLabel(task.task_type, language, types),
    priority: task.priority && describeTaskPriority(task.priority, language, prioritiesOf(task)).label,
    status: localizedStatusLabel(findStatusOption(statuses, task) ?? task.status, language),
  }))
  const text = tasksToCsv(rows, fields, language, catalogue)
  await downloadBlob(new Blob([text], { type: 'text/csv;charset=utf-8' }), `${name}.csv`)
}
