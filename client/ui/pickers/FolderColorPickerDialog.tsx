/*
 * Lets a person try out a folder colour in a preview before it is saved. The outer component wraps
 * the dialog, and the inner one holds a draft that starts from the normalized current value.
 * Suggested swatches and the native colour input both write to that draft, from which the preview,
 * the marks and the save button's colour are drawn. Only saving passes it to the owner.
 */
import '#client/ui/kit/Field.css'
import './FolderColorPickerDialog.css'
import './swatches.css'
import { type CSSProperties, useState } from 'react'
import { normalizeFolderColor } from '#client/ui/icons/entities/entityColors.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { Dialog, DialogContent } from '#client/ui/kit/Dialog.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { colorName } from '#client/ui/pickers/colorName.ts'
import { useText } from '#client/ui/pickers/copy.ts'
import { LookChoice } from '#client/ui/pickers/LookChoice.tsx'
import { accessibleActionColors } from '#client/ui/theme/colors.ts'

/**
 * Keep these in lower case and free of duplicates: they serve as React keys and are compared with
 * the draft as plain text. That is also why the native input's value is put in lower case, so that
 * picking '#EF4444' there marks the first swatch.
 */
const FOLDER_COLOR_SUGGESTIONS = [
  '#ef4444',
  '#f97316',
  '#f59e0b',
  '#eab308',
  '#84cc16',
  '#22c55e',
  '#10b981',
  '#14b8a6',
  '#06b6d4',
  '#0ea5e9',
  '#3b82f6',
  '#6366f1',
  '#8b5cf6',
  '#a855f7',
  '#d946ef',
  '#ec4899',
]

interface FolderColorPickerDialogProps {
  open: boolean
  /** The colour that the folder has now. */
  value?: string | null
  folderName?: string
  saving?: boolean
  onOpenChange: (open: boolean) => void
  onSave: (color: string) => void
}

/** Lets people choose the colour of a folder. Whoever opens it saves the choice. */
export function FolderColorPickerDialog({ open, onOpenChange, ...choice }: FolderColorPickerDialogProps) {
  // The saved colour is the key, so a new one mounts the inner part again and the draft starts
  // from it. Otherwise the old draft would stay, as its state is initialised only once.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="folder-color-picker-dialog">
        <ColorChoice key={choice.value} onCancel={() => onOpenChange(false)} {...choice} />
      </DialogContent>
    </Dialog>
  )
}

interface ColorChoiceProps extends Omit<FolderColorPickerDialogProps, 'open' | 'onOpenChange'> {
  onCancel: () => void
}

function ColorChoice({ value, folderName, saving = false, onCancel, onSave }: ColorChoiceProps) {
  const t = useText()
  const [color, setColor] = useState(() => normalizeFolderColor(value))
  // Worked out from the draft and not stored, so the mark moves by itself: '#ef4444' marks its
  // suggestion, while '#ef4445' is in no suggestion and marks the custom field.
  const isCustom = !FOLDER_COLOR_SUGGESTIONS.includes(color)
  // Passes a shade to the stylesheets as a CSS custom property. The cast is needed because React's
  // CSSProperties type does not know names such as '--folder-picker-color'.
  const colored = (name: string, shade: string) => ({ [name]: shade }) as CSSProperties
  return (
    <LookChoice
      title={t('Folder color')}
      description={t('Choose a color for this folder.')}
      saveLabel={t('Save color')}
      saveStyle={{ color: '#fff', background: accessibleActionColors(color).primary }}
      saving={saving}
      onCancel={onCancel}
      onSave={() => onSave(color)}
    >
      <div className="folder-color-preview" aria-live="polite" style={colored('--folder-picker-color', color)}>
        <RiridaFolder size={24} />
        <b className="truncate" dir="auto">
          {folderName?.trim() || t('Folder')}
        </b>
        <span dir="ltr">{color.toUpperCase()}</span>
      </div>

      <fieldset>
        <legend className="rd-label">{t('Suggested colors')}</legend>
        <div className="folder-color-swatches">
          {FOLDER_COLOR_SUGGESTIONS.map(suggestion => (
            <button
              key={suggestion}
              type="button"
              aria-label={t('Select color {0}', colorName(suggestion, t))}
              aria-pressed={suggestion === color}
              className="color-swatch"
              style={colored('--folder-picker-swatch', suggestion)}
              onClick={() => setColor(suggestion)}
            >
              <CheckGlyph />
            </button>
          ))}
        </div>
      </fieldset>

      <label className="folder-color-custom" data-selected={isCustom} data-tooltip={t('Choose a custom color')}>
        <span className="color-swatch" style={colored('--folder-picker-custom', color)}>
          {isCustom && <CheckGlyph />}
        </span>
        <span>
          <b>{t('Custom color')}</b>
          <small>{t('Open the full color picker.')}</small>
        </span>
        <input
          type="color"
          aria-label={t('Choose a custom folder color')}
          value={color}
          onChange={event => setColor(event.target.value.toLowerCase())}
        />
      </label>
    </LookChoice>
  )
}
