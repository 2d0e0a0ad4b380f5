import { useEffect, useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { type EntityChangeEvent, isToReadAgain } from '#client/core/data/changes.ts'
import { isNetworkError } from '#client/core/http/requestErrors.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { taskAccess } from '#client/core/tasks/taskAccess.ts'
import type { Level } from '#common/access/reach.ts'
import type { RecordOf } from '#common/core/records.ts'
import { DEFAULT_TASK_CAPABILITIES, type TaskCapabilities, taskCapabilities } from '#common/tasks/taskCapabilities.ts'

/**
 * What the person may probably do with any task, as far as their level in its list tells, or their place in the workspace. Null:
 * they reach it only because it names them.
 */
export function useTaskRules(known?: Level | null) {
  const { user } = useAuth()
  const { permissions, canEditTasks } = useWorkspaceAccess()
  const level = known === undefined ? (canEditTasks ? 'EDIT' : 'VIEW') : known
  return (task: RecordOf<'Task'>) => taskCapabilities(task, { email: user?.email ?? '', permissions, level })
}

export const useLikelyCapabilities = (task: RecordOf<'Task'>, known?: Level | null) => useTaskRules(known)(task)

/**
 * What the person may do with the task. Until the server has said so, and without connection, what they may do in the
 * workspace tells: nobody has to wait before they can type, and each change is checked again when it is saved.
 */
export function useTaskCapabilities(task: RecordOf<'Task'>) {
  const { id } = task
  const likely = useLikelyCapabilities(task)
  // It is asked again when the task is put away or changes hands.
  const { is_closed, is_archived, list_id, is_private, assignee_emails } = task
  const standing = [is_closed, is_archived, list_id, is_private, assignee_emails?.join()].join('|')
  const [answer, setAnswer] = useState<{ can?: TaskCapabilities; error?: unknown }>({})
  useEffect(() => {
    let newest = 0
    function ask(isAnew = false) {
      const number = ++newest
      taskAccess.getCapabilities(id, isAnew).then(
        can => number === newest && setAnswer({ can: { ...DEFAULT_TASK_CAPABILITIES, ...can } }),
        (error: unknown) =>
          number === newest && setAnswer(known => (known.can || isNetworkError(error) ? known : { error })),
      )
    }
    // Somebody may have given the person more to do around it, or less.
    const askAnew = () => ask(true)
    ask()
    const watching = new AbortController()
    const { signal } = watching
    window.addEventListener('workspace-access-changed', askAnew, { signal })
    // The same on the task itself, of which nothing else may have changed.
    const heed = ({ detail }: { detail: EntityChangeEvent }) => detail.id === id && detail.record === null && askAnew()
    window.addEventListener('ririda:entity-changed', heed, { signal })
    window.addEventListener('ririda:realtime-connected', ({ detail }) => isToReadAgain(detail) && askAnew(), { signal })
    return () => {
      newest = 0
      watching.abort()
    }
  }, [id, standing])
  return {
    capabilities: answer.can ?? (answer.error ? DEFAULT_TASK_CAPABILITIES : likely),
    error: answer.error,
  }
}
