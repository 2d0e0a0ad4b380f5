/*
 * Lets a person choose colour and icon as a draft and hands both out together. The outer component
 * wraps the dialog; the inner one keeps the draft in its own state, which the picker changes at
 * each click. Nothing reaches onSave before the save button is pressed, and cancelling only asks
 * the owner to close.
 */
import { useState } from 'react'
import { Dialog, DialogContent } from '#client/ui/kit/Dialog.tsx'
import { useText } from '#client/ui/pickers/copy.ts'
import { IconColorPicker } from '#client/ui/pickers/IconColorPicker.tsx'
import { LookChoice } from '#client/ui/pickers/LookChoice.tsx'

interface Appearance {
  color: string
  icon: string
}

const ordinary = {
  List: { color: '#22C55E', icon: 'ListChecks' },
  Space: { color: '#6D4AFF', icon: 'WorkspacesOutline' },
}

interface AppearancePickerDialogProps {
  open: boolean
  /** All but "List" is treated as a space. */
  entityType?: string
  entityName?: string
  color?: string | null
  icon?: string | null
  saving?: boolean
  onOpenChange: (open: boolean) => void
  onSave: (appearance: Appearance) => void
}

/** Lets people choose how a space or a list looks. Whoever opens it saves the choice. */
export function AppearancePickerDialog({ open, onOpenChange, ...choice }: AppearancePickerDialogProps) {
  // The key joins the given colour and icon, so a change from "#22C55E ListChecks" to "#6D4AFF
  // ListChecks" mounts the inner part anew. Without it the draft would keep its first values,
  // because useState reads its argument only on mounting.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent data-appearance-picker={choice.entityType ?? 'Space'}>
        <AppearanceChoice key={`${choice.color} ${choice.icon}`} onCancel={() => onOpenChange(false)} {...choice} />
      </DialogContent>
    </Dialog>
  )
}

interface AppearanceChoiceProps extends Omit<AppearancePickerDialogProps, 'open' | 'onOpenChange'> {
  onCancel: () => void
}

function AppearanceChoice({ entityType, entityName, saving = false, onCancel, onSave, ...now }: AppearanceChoiceProps) {
  const t = useText()
  const kind = entityType === 'List' ? 'List' : 'Space'
  // An empty text falls back just as null does: a list with color '' and no icon starts as
  // '#22C55E' with 'ListChecks'.
  const [color, setColor] = useState(now.color || ordinary[kind].color)
  const [icon, setIcon] = useState(now.icon || ordinary[kind].icon)
  // A name of blanks alone counts as none, so the description still reads as a sentence.
  const name = entityName?.trim() || (kind === 'List' ? t('this list') : t('this space'))
  return (
    <LookChoice
      title={t('{0} color & icon', t(kind))}
      description={t('Choose the appearance of {0}.', name)}
      saveLabel={t('Save appearance')}
      saving={saving}
      onCancel={onCancel}
      onSave={() => onSave({ color, icon })}
    >
      <IconColorPicker
        entityLabel={t(kind)}
        selectedIcon={icon}
        selectedColor={color}
        onIconChange={setIcon}
        onColorChange={setColor}
      />
    </LookChoice>
  )
}
