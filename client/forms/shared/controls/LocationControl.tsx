import { FormSelect } from '#client/forms/shared/controls/FormSelect.tsx'
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { useLocationTitles } from '#client/forms/shared/locationTitles.ts'
import { LocationField } from '#client/ui/map/LocationField.tsx'
import { FORM_LOCATION_TITLES, isRecord } from '#common/forms/answers.ts'

/** What kind of place it is, and where. */
export default function LocationControl({ field, value, onChange }: FormControlProps) {
  const t = useText()
  const titles = useLocationTitles()
  const place = isRecord(value) ? value : { title: '', address: value ?? '' }
  const title = typeof place.title === 'string' ? place.title : ''
  return (
    <div className="form-stack">
      <FormSelect
        id={undefined}
        aria-label={t('Location title')}
        none={t('Select location title')}
        value={title}
        onChange={next => onChange({ ...place, title: next })}
        options={FORM_LOCATION_TITLES.map(key => [key, titles[key]])}
      />
      <LocationField
        label={field.label}
        placeholder={field.placeholder}
        value={place}
        // What was known of another place goes with it.
        onChange={({ target }) => onChange({ title, address: target.value })}
      />
    </div>
  )
}
