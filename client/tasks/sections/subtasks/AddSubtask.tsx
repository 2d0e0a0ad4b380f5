import { draftKey } from '#client/core/device/drafts.ts'
import { addSubtask } from '#client/tasks/addSubtask.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useText } from '#client/tasks/sections/subtasks/copy.ts'
import { placeOfSubtasks, useRequiredFields } from '#client/tasks/shared/useRequiredFields.ts'
import { NewLines } from '#client/ui/editors/NewLines.tsx'
import { resolveStatusValue } from '#common/tasks/statusWorkflow.ts'

/** Takes the titles of new subtasks. The last one stands first. */
export function AddSubtask() {
  const t = useText()
  const { task, statuses } = useTaskDetail()
  const status = resolveStatusValue(statuses)
  const addAll = useRequiredFields(placeOfSubtasks(task))
  return (
    <NewLines
      label={t('New subtask')}
      placeholder={t('Add a subtask')}
      draft={draftKey('subtask', task.id)}
      onAdd={titles =>
        addAll(titles.toReversed(), (title, fields) => addSubtask(task, title, { ...fields, status })).toReversed()
      }
    />
  )
}
