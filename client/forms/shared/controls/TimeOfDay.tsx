/*
 * Wraps a time input with a button that empties it.
 */
import { useText } from '#client/forms/shared/copy.ts'
import { TimeInput } from '#client/ui/editors/TimeField.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

export interface TimeProps {
  label: string
  value: string
  onChange: (time: string) => void
}

/** A time that nobody has to give. */
export default function TimeOfDay({ label, value, onChange }: TimeProps) {
  const t = useText()
  // An empty string stands for no time. The Clear button appears only while there is a value, and
  // reports that same empty string to the parent.
  return (
    <div className="form-row">
      <TimeInput aria-label={label} value={value} onChange={onChange} />
      {value && (
        <RiridaIconButton label={t('Clear')} onClick={() => onChange('')}>
          <CloseGlyph />
        </RiridaIconButton>
      )}
    </div>
  )
}
