import { useRef, useState } from 'react'
import type { TaskSnapshot } from '#client/core/tasks/createTaskEditStore.ts'
import { byAge } from '#client/core/tasks/keptEdits.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useSaveOnLeave } from '#client/tasks/editors/useSaveOnLeave.ts'
import { toast } from '#client/ui/feedback/toast.ts'

type TextField = 'title' | 'description'

interface TypedText {
  text: string
  /** The task as it was when the person began to type: only what others have changed since then can clash. */
  base: TaskSnapshot
  /** The draft that an earlier page has left. */
  mutationId?: string
}

function findLeftText(taskId: string, field: TextField): TypedText | undefined {
  const left = taskEditStore
    .pending()
    .filter(({ task_id, state, patch }) => task_id === taskId && state === 'DRAFT' && typeof patch[field] === 'string')
    .toSorted(byAge)
    .at(-1)
  return left && { text: left.patch[field] as string, base: left.base_snapshot, mutationId: left.mutation_id }
}

/**
 * A text of the open task that somebody types in. Each letter is kept on the device until `save`, so that a reload or a lost
 * connection takes nothing; what others write meanwhile neither disturbs the typing nor is overwritten by it.
 */
export function useTaskText(field: TextField) {
  const { task, saveTaskPatch } = useTaskDetail()
  const [typed, setTyped] = useState(() => findLeftText(task.id, field))
  const saving = useRef<TypedText>(undefined)
  const stored = task[field] ?? ''

  function discard() {
    if (typed) taskEditStore.discardDraft(task.id, [field], typed.mutationId)
    setTyped(undefined)
  }

  function type(text: string) {
    const base = typed?.base ?? { ...task }
    let mutationId = typed?.mutationId
    try {
      mutationId = taskEditStore.retainDraft(task.id, { [field]: text }, base, { mutationId })?.mutation_id
    } catch (error) {
      toast({ variant: 'destructive', title: localizeUiError(error) })
    }
    setTyped({ text, base, mutationId })
  }

  /** What fails to be saved stays in the field. */
  async function save() {
    if (!typed || saving.current === typed) return
    const text = field === 'title' ? typed.text.trim() : typed.text
    if ((field === 'title' && !text) || text === (typed.base[field] ?? '')) return discard()
    saving.current = typed
    const saved = await saveTaskPatch({ [field]: text }, { base: typed.base })
    saving.current = undefined
    if (saved) setTyped(now => (now === typed ? undefined : now))
  }

  useSaveOnLeave(save)

  return { text: typed?.text ?? stored, isTyped: !!typed, type, save, discard }
}
