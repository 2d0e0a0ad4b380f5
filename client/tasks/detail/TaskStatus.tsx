/*
 * Shows the status of the open task as a pill and lets it be changed from the statuses the task
 * can have. The choice is saved through `saveTaskPatch` and depends on `canChangeStatus`, not on
 * `canEdit`, because a closed task must still be able to change its status.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/detail/copy.ts'
import { TaskChoice } from '#client/tasks/detail/TaskChoice.tsx'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useTaskWorkflowItems } from '#client/tasks/detail/useTaskWorkflowItems.ts'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'

/** How far the task is. */
export function TaskStatus() {
  const t = useText()
  const { language } = useLanguage()
  const { task, capabilities, statuses, saveTaskPatch } = useTaskDetail()
  const { editStatuses } = useTaskWorkflowItems()
  // Nothing may match. With a `task.status` of 'x' that is not among the options, the value stays
  // 'x' and the pill is drawn from `{ value: 'x' }`.
  const status = findStatusOption(statuses, task)
  return (
    <TaskChoice
      label={t('Status')}
      canChange={capabilities.canChangeStatus}
      value={status?.value ?? task.status ?? ''}
      options={statuses.map(option => ({
        value: option.value ?? '',
        look: <StatusPill status={option} />,
        name: localizedStatusLabel(option, language),
      }))}
      onChange={value => saveTaskPatch({ status: value })}
      more={editStatuses}
    >
      <StatusPill status={status ?? { value: task.status }} />
    </TaskChoice>
  )
}
