/*
 * Lays out title, description, choice and buttons for the dialogs that choose a look. It keeps no
 * draft: the caller holds it, passes its controls as children and decides what saving and
 * cancelling do.
 */
import type { CSSProperties, ReactNode } from 'react'
import { RiridaBranding } from '#client/ui/icons/RiridaBranding.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { DialogDescription, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { useText } from '#client/ui/pickers/copy.ts'

interface LookChoiceProps {
  title: string
  description: string
  saveLabel: string
  saveStyle?: CSSProperties
  saving: boolean
  onCancel: () => void
  onSave: () => void
  /** What there is to choose. */
  children: ReactNode
}

/** The inside of a dialog in which people choose how something looks. */
export function LookChoice({
  title,
  description,
  saveLabel,
  saveStyle,
  saving,
  onCancel,
  onSave,
  children,
}: LookChoiceProps) {
  // While saving, both buttons are disabled, so a second click can neither save again nor cancel.
  // The children are not disabled with them; the save label gives way to a progress text, but
  // saveStyle stays.
  const t = useText()
  return (
    <>
      <DialogHeader icon={<RiridaBranding size={18} />}>
        <DialogTitle>{title}</DialogTitle>
        <DialogDescription>{description}</DialogDescription>
      </DialogHeader>
      <div className="mt-lg">{children}</div>
      <DialogFooter>
        <Button type="button" variant="outline" disabled={saving} onClick={onCancel}>
          {t('Cancel')}
        </Button>
        <Button type="button" disabled={saving} style={saveStyle} onClick={onSave}>
          {saving ? t('Saving…') : saveLabel}
        </Button>
      </DialogFooter>
    </>
  )
}
