import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { useText } from '#client/crm/properties/copy.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { isDecimal, toDecimal } from '#common/core/decimals.ts'
import type { PropertyPlace } from '#common/crm/properties/propertyTypes.ts'

interface PlaceFieldProps {
  label: string
  value: Partial<PropertyPlace> | '' | null | undefined
  /** Half of a place is no place yet: it stays in the form, and the server refuses it. */
  onChange: (value: Partial<PropertyPlace> | null) => void
}

/** A spot on the map, by its numbers. */
export function PlaceField({ label, value, onChange }: PlaceFieldProps) {
  const t = useText()
  const place = value || {}
  const change = (part: Partial<PropertyPlace>) => {
    const { latitude, longitude } = { ...place, ...part }
    onChange(latitude === undefined && longitude === undefined ? null : { latitude, longitude })
  }
  return (
    <fieldset>
      <legend className="rd-label">{label}</legend>
      <div className="flex gap-sm">
        <Degrees label={t('Latitude')} most={90} value={place.latitude} onChange={latitude => change({ latitude })} />
        <Degrees
          label={t('Longitude')}
          most={180}
          value={place.longitude}
          onChange={longitude => change({ longitude })}
        />
      </div>
    </fieldset>
  )
}

interface DegreesProps {
  label: string
  most: number
  value?: number
  onChange: (value: number | undefined) => void
}

function Degrees({ label, most, value, onChange }: DegreesProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { isWrong, field } = useTypedDecimal({
    value: value === undefined ? '' : toDecimal(value),
    isFit: text => isDecimal(text) && Math.abs(Number(text)) <= most,
    onChange: next => onChange(next ? Number(next) : undefined),
  })
  const error = isWrong
    ? t('Write a number from {0} to {1}.', decimal(String(-most)), decimal(String(most)))
    : undefined
  return (
    <FormField label={label} error={error} className="flex-1">
      <Input {...field} />
    </FormField>
  )
}
