import { useState } from 'react'
import { useText } from '#client/tasks/workflows/copy.ts'
import { TagColors } from '#client/tasks/workflows/tags/TagColors.tsx'
import { deleteTag, saveTag } from '#client/tasks/workflows/tags/tags.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { cleanTagName, type TaskTag } from '#common/tasks/taskTags.ts'
import type { TagScope } from '#common/workflows/functions.ts'

interface TagEditorProps {
  tag: TaskTag
  scope: TagScope
  onDone: () => void
}

/** Renames, recolours and deletes a tag. */
export function TagEditor({ tag, scope, onDone }: TagEditorProps) {
  const t = useText()
  const { confirm } = useAppDialogs()
  const [draft, setDraft] = useState(tag)
  const [isSaving, setIsSaving] = useState(false)
  const name = cleanTagName(draft.name)

  async function save() {
    if (!name || isSaving) return
    setIsSaving(true)
    const work = () => saveTag(scope, { ...draft, name })
    if (await attempt(work, { failed: t('Could not update tag') })) onDone()
    else setIsSaving(false)
  }
  async function remove() {
    const isSure = await confirm({
      title: t('Delete tag'),
      description: t('Delete “{0}” from this scope? It will be removed from tasks inheriting these tags.', tag.name),
      confirmLabel: t('Delete'),
      cancelLabel: t('Cancel'),
      tone: 'danger',
    })
    const work = () => deleteTag(scope, tag.id)
    if (isSure && (await attempt(work, { failed: t('Could not delete tag') }))) onDone()
  }
  return (
    <form
      className="grid gap-md p-md"
      onSubmit={event => {
        event.preventDefault()
        event.stopPropagation()
        void save()
      }}
    >
      <Input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked for this field
        autoFocus
        aria-label={t('Edit tag')}
        maxLength={64}
        value={draft.name}
        onChange={event => setDraft({ ...draft, name: event.target.value })}
      />
      {!name && <small className="text-danger">{t('Enter a tag name.')}</small>}
      <TagColors value={draft.color} onChange={color => setDraft({ ...draft, color })} />
      <div className="flex justify-between gap-sm">
        <Button type="button" variant="ghost" size="sm" onClick={() => void remove()}>
          {t('Delete')}
        </Button>
        <Button size="sm" busy={isSaving} disabled={!name} aria-label={t('Save tag and return to options')}>
          {isSaving ? t('Saving tag...') : t('Save')}
        </Button>
      </div>
    </form>
  )
}
