import { useRef, useState } from 'react'
import type { TaskSnapshot } from '#client/core/tasks/createTaskEditStore.ts'
import { byAge } from '#client/core/tasks/keptEdits.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useSaveOnLeave } from '#client/ui/editors/useSaveOnLeave.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { type CustomField, fieldValueOf, withFieldValue } from '#common/fields/customFields.ts'
import { customFieldValueText } from '#common/fields/fieldValues.ts'
import type { TaskFields } from '#common/tasks/records.ts'
import { taskPlace } from '#common/tasks/taskPlace.ts'

interface TypedText {
  text: string
  /** The task as it was when the person began to type: only what others have changed since then can clash. */
  base: TaskSnapshot
  /** The draft that an earlier page has left. */
  mutationId?: string
}

/** Where in a task a text stands. */
interface TextPlace {
  field: 'title' | 'description' | 'location' | 'custom_fields_values'
  /** Tells apart the drafts within one field of the task. */
  group?: string
  read: (task: Partial<TaskFields>) => string
  patch: (text: string, task: Partial<TaskFields>) => Partial<TaskFields>
}

const ownText = (field: 'title' | 'description'): TextPlace => ({
  field,
  read: task => task[field] ?? '',
  patch: text => ({ [field]: text }),
})

const placeText: TextPlace = {
  field: 'location',
  read: task => taskPlace(task).text,
  patch: text => ({ location: text ? { address: text } : null }),
}

const customText = (field: CustomField): TextPlace => ({
  field: 'custom_fields_values',
  group: field.id,
  read: task => customFieldValueText(fieldValueOf(task, field)),
  patch: (text, task) => ({ custom_fields_values: withFieldValue(task, field, text) }),
})

function findLeftText(taskId: string, { field, group = '', read }: TextPlace): TypedText | undefined {
  const left = taskEditStore
    .pending()
    .filter(edit => edit.task_id === taskId && edit.state === 'DRAFT' && (edit.draft_group ?? '') === group)
    .filter(({ patch }) => field in patch)
    .toSorted(byAge)
    .at(-1)
  return left && { text: read(left.patch), base: left.base_snapshot, mutationId: left.mutation_id }
}

/**
 * A text of the open task that somebody types in, also in a custom field. Each letter is kept on the device until `save`, so
 * that a reload or a lost connection takes nothing; what others write meanwhile neither disturbs the typing nor is
 * overwritten by it.
 */
export function useTaskText(where: 'title' | 'description' | 'location' | CustomField) {
  const { task, saveTaskPatch } = useTaskDetail()
  const place = typeof where === 'object' ? customText(where) : where === 'location' ? placeText : ownText(where)
  const { field, group } = place
  const [typed, setTyped] = useState(() => findLeftText(task.id, place))
  /** The same at once: Escape discards a text and leaves its field, which saves it, before anything is drawn again. */
  const latest = useRef(typed)
  const saving = useRef<TypedText>(undefined)
  const keep = (next: TypedText | undefined) => setTyped((latest.current = next))

  function discard() {
    const { current: typed } = latest
    if (typed) taskEditStore.discardDraft(task.id, [field], typed.mutationId, { group })
    keep(undefined)
  }

  function type(text: string) {
    const { base = { ...task }, mutationId } = latest.current ?? {}
    const next: TypedText = { text, base, mutationId }
    try {
      const draft = taskEditStore.retainDraft(task.id, place.patch(text, base), base, { group, mutationId })
      next.mutationId = draft?.mutation_id
    } catch (error) {
      toast({ variant: 'destructive', title: localizeUiError(error) })
    }
    keep(next)
  }

  /** What fails to be saved stays in the field, if it is anything. */
  async function save() {
    const { current: typed } = latest
    if (!typed || saving.current === typed) return
    const text = field === 'title' ? typed.text.trim() : typed.text
    const before = place.read(typed.base)
    if ((field === 'title' && !text) || text === before) return discard()
    saving.current = typed
    // Of the other custom fields the person sees what they hold by now.
    const base = group ? { ...typed.base, ...place.patch(before, task) } : typed.base
    const saved = await saveTaskPatch(place.patch(text, task), { base })
    saving.current = undefined
    // Whoever does not want to lose it after all sees it again.
    if (!saved && !text.trim() && latest.current === typed) discard()
    if (!saved) return
    if (group) taskEditStore.discardDraft(task.id, [field], typed.mutationId, { group })
    if (latest.current === typed) keep(undefined)
  }

  useSaveOnLeave(save)

  return { text: typed?.text ?? place.read(task), isTyped: !!typed, type, save, discard }
}
