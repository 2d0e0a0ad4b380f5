import { useState } from 'react'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { draftKey, readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import type { TaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import type { TaskFields } from '#common/tasks/records.ts'

/** A task that is being written. It has its id already, so that it is made once, however often it is sent. */
export interface NewTask extends Partial<TaskFields> {
  id: string
  title: string
  workspace_id: string
}

function readKept(key: string): Partial<NewTask> {
  try {
    return Object(JSON.parse(readDraft(key)))
  } catch {
    return {}
  }
}

const isWritten = ({ title, description }: NewTask) => !!(title.trim() || description?.trim())

/** Keeps on the device what is written of a new task: it is there again when the form opens the next time. */
export function useNewTask(creation: TaskCreation & { workspaceId: string }) {
  const { workspaceId, listId, status, isPersonal = false, values, submitOnceKey } = creation
  const source = submitOnceKey ?? (values ? JSON.stringify(values) : '')
  const [key] = useState(() => draftKey('new-task', workspaceId, source))
  const begin = (): NewTask => ({ id: newClientRequestId('task'), title: '', workspace_id: workspaceId, ...values })
  const [task, setTask] = useState(() => ({
    ...begin(),
    ...readKept(key),
    personal_list: isPersonal,
    ...((listId || isPersonal) && { list_id: listId }),
    ...(status && { status }),
  }))

  function keep(next: NewTask) {
    if (isWritten(next)) writeDraft(key, JSON.stringify(next))
    else removeDraft(key)
  }
  return {
    task,
    isWritten: isWritten(task),
    change: (patch: Partial<NewTask>) => {
      const next = { ...task, ...patch }
      setTask(next)
      keep(next)
    },
    /** Begins again, in the same place. */
    clear: () => {
      setTask(({ list_id, personal_list }) => ({ ...begin(), list_id, personal_list }))
      removeDraft(key)
    },
    /** While the task is on its way, the next form begins empty. */
    release: () => removeDraft(key),
    keep: () => keep(task),
    /** Names what belongs to the same task elsewhere on the device. */
    key,
  }
}
