import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { DayControl } from '#client/ui/editors/DayField.tsx'
import { TimeInput } from '#client/ui/editors/TimeField.tsx'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { isRecord } from '#common/forms/answers.ts'
import type { FormElement } from '#common/forms/schema.ts'

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** A day, a time of day, or two of a kind. */
export default function DateControl({ field, value, onChange }: FormControlProps) {
  if (field.type === 'RANGE') return <Range field={field} value={value} onChange={onChange} />
  if (field.type === 'DATE') return <DayControl label={field.label} value={textOf(value)} onChange={onChange} />
  const { time, timezone = field.timezone } = isRecord(value) ? value : { time: value }
  return (
    <Time
      label={field.label}
      value={textOf(time)}
      onChange={next => onChange(next ? { time: next, timezone } : null)}
      zone={textOf(timezone)}
    />
  )
}

interface TimeProps {
  label: string
  value: string
  onChange: (time: string) => void
  zone?: string
}

function Time({ label, value, onChange, zone }: TimeProps) {
  const t = useText()
  return (
    <>
      <div className="form-row">
        <TimeInput aria-label={label} value={value} onChange={onChange} />
        {value && (
          <RiridaIconButton label={t('Clear')} onClick={() => onChange('')}>
            <CloseGlyph />
          </RiridaIconButton>
        )}
      </div>
      {zone && <small className="form-zone">{zone.split('/').at(-1)!.replaceAll('_', ' ')}</small>}
    </>
  )
}

function Range({ field, value, onChange }: Pick<FormControlProps, 'value' | 'onChange'> & { field: FormElement }) {
  const t = useText()
  const { rangeMode: mode = 'date' } = field
  const range = { from: '', to: '', ...(isRecord(value) && value) } as { from: unknown; to: unknown }
  const isDate = mode === 'date'
  const ends = [
    ['from', t(isDate ? 'From date' : 'From')],
    ['to', t(isDate ? 'To date' : 'To')],
  ] as const
  return (
    <div className="form-pair">
      {ends.map(([end, label]) => {
        const change = (next: unknown) => onChange({ ...range, mode, [end]: next ?? '' })
        const at = range[end]
        return (
          <FormField key={end} label={label}>
            {isDate && <DayControl label={label} value={textOf(at)} onChange={change} />}
            {mode === 'time' && <Time label={label} value={textOf(at)} onChange={change} />}
            {mode === 'number' && (
              <NumberFieldInput
                className="rd-field"
                label={label}
                value={typeof at === 'number' ? at : null}
                onChange={change}
              />
            )}
          </FormField>
        )
      })}
    </div>
  )
}
