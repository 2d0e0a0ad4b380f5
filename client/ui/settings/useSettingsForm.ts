import { useState } from 'react'
import { isSame } from '#common/core/isSame.ts'

/** What of some edits differs from what is stored. */
function changesOf<Form extends object>(stored: Form, edits: Partial<Form>) {
  const changed = Object.entries(edits).filter(([name, value]) => !isSame(value, stored[name as keyof Form]))
  return Object.fromEntries(changed) as Partial<Form>
}

/**
 * Some settings as somebody changes them, until they are saved. Where they have changed nothing, what others save in the
 * meantime shows through. `write` gets what differs, and may say what is wrong by throwing.
 */
export function useSettingsForm<Form extends object>(
  stored: Form,
  write: (changes: Partial<Form>) => Promise<unknown>,
) {
  const [edits, setEdits] = useState<Partial<Form>>({})
  const [isSaving, setIsSaving] = useState(false)
  const [failure, setFailure] = useState<unknown>()
  const changes = changesOf(stored, edits)

  async function save() {
    if (isSaving) return
    setIsSaving(true)
    setFailure(undefined)
    try {
      await write(changes)
      // What was typed while the server was asked stays to be saved.
      setEdits(current => changesOf(edits as Form, current))
    } catch (error) {
      setFailure(error)
    } finally {
      setIsSaving(false)
    }
  }

  return {
    value: { ...stored, ...changes },
    edit: (change: Partial<Form>) => setEdits(current => ({ ...current, ...change })),
    isChanged: Object.keys(changes).length > 0,
    isSaving,
    failure,
    save,
    undo() {
      setEdits({})
      setFailure(undefined)
    },
  }
}
export type SettingsForm = Pick<
  ReturnType<typeof useSettingsForm>,
  'isChanged' | 'isSaving' | 'failure' | 'save' | 'undo'
>
