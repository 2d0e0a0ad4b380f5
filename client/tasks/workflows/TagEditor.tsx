import '#client/ui/pickers/swatches.css'
import { useState } from 'react'
import { useText } from '#client/tasks/workflows/copy.ts'
import { deleteSpaceTag, saveSpaceTag } from '#client/tasks/workflows/tags.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { cleanTagName, TAG_COLOR_PALETTE, type TaskTag } from '#common/tasks/taskTags.ts'

interface TagEditorProps {
  tag: TaskTag
  spaceId: string
  onDone: () => void
}

/** Renames, recolours and deletes a tag of a space. */
export function TagEditor({ tag, spaceId, onDone }: TagEditorProps) {
  const t = useText()
  const { confirm } = useAppDialogs()
  const [draft, setDraft] = useState(tag)
  const name = cleanTagName(draft.name)

  async function save() {
    const work = () => saveSpaceTag(spaceId, { ...draft, name })
    if (name && (await attempt(work, { failed: t('Could not update tag') }))) onDone()
  }
  async function remove() {
    const isSure = await confirm({
      title: t('Delete tag'),
      description: t('Delete “{0}” from this scope? It will be removed from tasks inheriting these tags.', tag.name),
      confirmLabel: t('Delete'),
      cancelLabel: t('Cancel'),
      tone: 'danger',
    })
    const work = () => deleteSpaceTag(spaceId, tag.id)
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
      <div className="grid grid-cols-7 gap-sm">
        {TAG_COLOR_PALETTE.map(color => (
          <button
            key={color}
            type="button"
            aria-label={t('Use color {0}', color)}
            aria-pressed={color === draft.color}
            className="color-swatch"
            style={{ background: color }}
            onClick={() => setDraft({ ...draft, color })}
          >
            <CheckGlyph />
          </button>
        ))}
      </div>
      <div className="flex justify-between gap-sm">
        <Button type="button" variant="ghost" size="sm" onClick={() => void remove()}>
          {t('Delete')}
        </Button>
        <Button size="sm" disabled={!name}>
          {t('Save')}
        </Button>
      </div>
    </form>
  )
}
