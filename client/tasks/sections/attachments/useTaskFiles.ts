import { useUploads } from '#client/files/shared/useUploads.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { addTaskFiles } from '#client/tasks/shared/addTaskFiles.ts'

/** The files that are on their way to the open task. They go on uploading while it is closed. */
export function useTaskFiles() {
  const { task } = useTaskDetail()
  return useUploads(`task-files:${task.id}`, {
    purpose: 'task_attachment',
    workspaceId: task.workspace_id,
    taskId: task.id,
    onUploaded: file => addTaskFiles(task, [file]),
  })
}
