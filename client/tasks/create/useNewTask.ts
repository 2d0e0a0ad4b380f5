import { useRef, useState } from 'react'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { draftKey, readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import type { TaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import type { AutomationSchedule } from '#common/automations/schedule.ts'
import type { NewTaskLink } from '#common/links/taskLinks.ts'
import type { TaskFields } from '#common/tasks/records.ts'

/** A task that is being written. It has its id already, so that it is made once, however often it is sent. */
export interface NewTask extends Partial<TaskFields> {
  id: string
  title: string
  /** Several titles that came as one text: they can become a task each. */
  lines?: string[]
  workspace_id: string
  client_request_id?: string
  links?: NewLink[]
  repeat?: AutomationSchedule | null
}

/** A task with which the new one has to do, and how people know it. */
type NewLink = NewTaskLink & { title: string }

/** All but its id: what another tab makes of the same draft is another task. */
function readKept(key: string): Partial<NewTask> {
  try {
    const { id: _id, ...kept } = Object(JSON.parse(readDraft(key))) as Partial<NewTask>
    return kept
  } catch {
    return {}
  }
}

const written = ['title', 'description'] as const

/**
 * Keeps on the device what is written of a new task: after a reload, or when the session has ended, it is there again where
 * the form was opened. Whoever closes the form begins anew the next time.
 */
export function useNewTask(creation: TaskCreation & { workspaceId: string }) {
  const { workspaceId, listId, status, isPersonal = false, values, submitOnceKey } = creation
  const source = submitOnceKey ?? (values ? JSON.stringify(values) : '')
  const [key] = useState(() => draftKey('new-task', workspaceId, source, isPersonal ? 'personal' : (listId ?? '')))
  const begin = (): NewTask => ({
    id: newClientRequestId('task'),
    title: '',
    workspace_id: workspaceId,
    client_request_id: submitOnceKey,
    ...values,
  })
  const [task, setTask] = useState<NewTask>(() => ({
    ...begin(),
    personal_list: isPersonal,
    list_id: listId,
    ...(status && { status }),
    ...readKept(key),
  }))

  /** What the form began with is nobody's typing. */
  const isWritten = (now: NewTask) =>
    written.some(field => (now[field] ?? '').trim() !== (values?.[field] ?? '').trim())

  const latest = useRef(task)
  const [cleared, setCleared] = useState<NewTask>()
  function keep(next: NewTask) {
    if (isWritten(next)) writeDraft(key, JSON.stringify(next))
    else removeDraft(key)
  }
  function show(next: NewTask) {
    latest.current = next
    setTask(next)
    keep(next)
  }
  return {
    task,
    isWritten: isWritten(task),
    /** A function gets the task as it is by then: a file may arrive late. */
    change: (patch: Partial<NewTask> | ((now: NewTask) => Partial<NewTask>)) =>
      show({ ...latest.current, ...(typeof patch === 'function' ? patch(latest.current) : patch) }),
    /** Begins again, in the same place. */
    clear: () => {
      const { list_id, personal_list } = latest.current
      setCleared(latest.current)
      show({ ...begin(), list_id, personal_list })
    },
    /** Brings back what was cleared, as long as that is possible. */
    undoClear: cleared && (() => show(cleared)),
    /** The next form begins empty: this task is on its way, or given up. */
    release: () => removeDraft(key),
    keep: () => keep(latest.current),
    /** Names what belongs to the same task elsewhere on the device. */
    key,
  }
}
