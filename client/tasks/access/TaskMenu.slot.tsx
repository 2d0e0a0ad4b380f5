import { EditRequestAction } from '#client/sharing/shared/EditRequestAction.tsx'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'

/** For whoever reads a task and would like to change it. */
export default function AskToEdit() {
  const { task, capabilities, isLocked, isWhole } = useTaskDetail()
  if (!isWhole || capabilities.canEdit || isLocked || task.personal_list) return null
  return <EditRequestAction kind="Task" id={task.id} />
}
