import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useListWorkflowItems } from '#client/tasks/useListWorkflowItems.tsx'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'

/** What leads from a choice in the open task to where its list sets what there is to choose. */
export function useTaskWorkflowItems() {
  const { task } = useTaskDetail()
  const { lists } = usePlaces(task.workspace_id ?? undefined)
  return useListWorkflowItems(
    lists.find(({ id }) => id === task.list_id),
    task.personal_list,
  )
}
