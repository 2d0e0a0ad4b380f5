import { sampleTasks } from '#client/tasks/shared/sampleTasks.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { effectiveListStatuses } from '#common/tasks/statusWorkflow.ts'
import type { ListTemplate } from '#common/templates/catalogue.ts'
import { starterTaskRows } from '#common/templates/starterTaskRows.ts'

/** The tasks of a new list in a space with these statuses, and the statuses that the list gets. */
export function templatePreviewRows(list: ListTemplate, ofSpace?: readonly StatusRecord[]) {
  const statuses = effectiveListStatuses(ofSpace, 'preview-list')
  return { statuses, tasks: sampleTasks(starterTaskRows(list, statuses)) }
}
