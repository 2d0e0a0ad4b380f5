import { type ReactNode, useCallback, useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { isNetworkError } from '#client/core/http/requestErrors.ts'
import { findLinkedTask } from '#client/tasks/links/data.ts'
import { TaskNotFound } from '#client/tasks/links/TaskNotFound.tsx'
import { useTaskPreview } from '#client/tasks/links/useTaskPreview.ts'
import { isElsewhere, useShellContext } from '#client/ui/frame/ShellContext.ts'
import { TaskOpeningDialog } from '#client/ui/loaders/TaskOpeningDialog.tsx'

interface TaskFinderProps {
  /** The id or the code of the task, or an old path to it. */
  token: string
  onClose: () => void
  /** Draws the task, if it can be in this workspace. */
  onFound?: (id: string) => ReactNode
}

interface Found {
  id?: string
  error?: unknown
}

/** Finds the task of a link in whichever workspace it is, and goes there. */
export function TaskFinder({ token, onClose, onFound }: TaskFinderProps) {
  const { search } = useLocation()
  const preview = useTaskPreview()
  const shell = useShellContext()
  const [{ id, error }, setFound] = useState<Found>({})

  const find = useCallback(async (): Promise<Found> => {
    try {
      const { id, workspace_id } = await findLinkedTask(token)
      if (shell && !shell.workspace && !shell.isNowhere) return {} // until the person's workspaces are known
      if (!isElsewhere(shell, workspace_id)) return { id }
      const address = new URLSearchParams(search)
      address.set('task_id', id)
      const isOpen = await shell!.openWorkspace(workspace_id!, `TaskPermalink?${address}`)
      return isOpen ? {} : { error: 'elsewhere' }
    } catch (error) {
      return { error }
    }
  }, [token, search, shell])
  useEffect(() => {
    const findNow = () => void find().then(setFound)
    findNow()
    window.addEventListener('workspace-access-changed', findNow) // somebody may have opened it to the person
    return () => window.removeEventListener('workspace-access-changed', findNow)
  }, [find])

  if (id && onFound) return onFound(id)
  if (!id && !error) return <TaskOpeningDialog permalink task={preview} onClose={onClose} />
  if (!isNetworkError(error)) return <TaskNotFound token={token} onClose={onClose} />
  function findAgain() {
    setFound({})
    void find().then(setFound)
  }
  return <TaskOpeningDialog permalink error onRetry={findAgain} onClose={onClose} />
}
