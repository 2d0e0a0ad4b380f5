import { useEffect, useState } from 'react'
import { taskAccess } from '#client/core/services/taskAccess.ts'
import type { RecordOf } from '#common/core/records.ts'
import { DEFAULT_TASK_CAPABILITIES, type TaskCapabilities } from '#common/tasks/taskCapabilities.ts'

/** What the person may do with the task, as the server says. It is asked again when the task changes hands or closes. */
export function useTaskCapabilities(task: RecordOf<'Task'> | undefined) {
  const id = task?.id
  const standing = task && [task.is_closed, task.list_id, task.is_private, task.assignee_emails?.join()].join('|')
  const [answer, setAnswer] = useState<{ id?: string; can?: TaskCapabilities; error?: unknown }>({})
  useEffect(() => {
    if (!id) return
    let isCurrent = true
    taskAccess.getCapabilities(id).then(
      can => isCurrent && setAnswer({ id, can: { ...DEFAULT_TASK_CAPABILITIES, ...can } }),
      (error: unknown) => isCurrent && setAnswer(known => (known.id === id && known.can ? known : { id, error })),
    )
    return () => void (isCurrent = false)
  }, [id, standing])
  const known = answer.id === id ? answer : {}
  return { capabilities: known.can ?? DEFAULT_TASK_CAPABILITIES, error: known.error }
}
