/*
 * Draws the fields for one draft and holds no state itself: each change sends a whole new draft to
 * `onChange`, and the owner passes it back in. The same form serves new and existing statuses,
 * which differ in their labels. The owner also decides whether the name is taken and what saving
 * or cancelling does.
 */
import { useText } from '#client/tasks/workflows/copy.ts'
import type { StatusDraft } from '#client/tasks/workflows/statusRows.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { ColorPicker } from '#client/ui/pickers/ColorPicker.tsx'
import { IconSelect } from '#client/ui/pickers/IconSelect.tsx'

interface StatusFormProps {
  /**
   * The whole draft is replaced at each change, so fields that are not edited here, such as
   * `value` and `group`, have to be carried along.
   */
  draft: StatusDraft
  /** Another status has this name. */
  isTaken: boolean
  /** The name of its group. */
  group: string
  onChange: (draft: StatusDraft) => void
  onSave: () => void
  onCancel: () => void
}

/** Name, colour and icon of a new status, or of one that is there. */
export function StatusForm({ draft, isTaken, group, onChange, onSave, onCancel }: StatusFormProps) {
  const t = useText()
  const { value, name, color, icon } = draft
  // A status that is there already has a `value`, and a new one has none yet.
  const isNew = value === undefined
  return (
    <div className="workflow-form">
      <div className="flex items-center gap-xs">
        <ColorPicker
          color={color}
          label={isNew ? t('Choose new {0} status color', group) : t('Change {0} color', name)}
          onChange={color => onChange({ ...draft, color })}
        />
        <Input
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked for this field
          autoFocus
          aria-label={isNew ? t('New {0} status name', group) : t('Edit {0}', name)}
          placeholder={t('Status name')}
          value={name}
          aria-invalid={isTaken}
          onChange={event => onChange({ ...draft, name: event.target.value })}
          onKeyDown={event => {
            // An Enter that only confirms composed input, as in Japanese typing, does not save.
            // Unlike the button, Enter also calls `onSave` with a blank or taken name, so the
            // owner has to handle both.
            if (event.key === 'Enter' && !event.nativeEvent.isComposing) onSave()
            if (event.key !== 'Escape') return
            // Escape ends this form only; without this, handlers further up would get the key as
            // well.
            event.stopPropagation()
            onCancel()
          }}
        />
      </div>
      {isTaken && <Notice tone="danger">{t('“{0}” is there already', name.trim())}</Notice>}
      <IconSelect
        value={icon}
        allowNone
        noneDescription={t('Show progress percentage')}
        ariaLabel={isNew ? t('Choose new {0} status icon', group) : t('Change {0} icon', name)}
        onChange={icon => onChange({ ...draft, icon })}
      />
      {!icon && (
        <small className="text-muted">
          {t('Without an icon, the status indicator shows the progress percentage.')}
        </small>
      )}
      <div className="flex justify-end gap-sm">
        <Button
          type="button"
          variant="ghost"
          size="sm"
          aria-label={t(isNew ? 'Cancel adding status' : 'Cancel status edit')}
          onClick={onCancel}
        >
          {t('Cancel')}
        </Button>
        <Button
          type="button"
          variant="secondary"
          size="sm"
          aria-label={isNew ? undefined : t('Save status edit')}
          disabled={!name.trim() || isTaken}
          onClick={onSave}
        >
          {isNew ? t('Add status') : t('Save')}
        </Button>
      </div>
    </div>
  )
}
