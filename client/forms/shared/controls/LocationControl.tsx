import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { useLocationTitles } from '#client/forms/shared/locationTitles.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { LocationField } from '#client/ui/map/LocationField.tsx'
import { FORM_LOCATION_TITLES, isRecord } from '#common/forms/answers.ts'

const NONE = 'none'

/** What kind of place it is, and where. */
export default function LocationControl({ field, value, onChange }: FormControlProps) {
  const t = useText()
  const titles = useLocationTitles()
  const place = isRecord(value) ? value : { title: '', address: value ?? '' }
  const title = typeof place.title === 'string' ? place.title : ''
  return (
    <div className="form-stack">
      <Select value={title} onValueChange={next => onChange({ ...place, title: next === NONE ? '' : next })}>
        <SelectTrigger id={undefined} aria-label={t('Location title')}>
          <SelectValue placeholder={t('Select location title')} />
        </SelectTrigger>
        <SelectContent>
          {title && <SelectItem value={NONE}>{t('Select location title')}</SelectItem>}
          {FORM_LOCATION_TITLES.map(key => (
            <SelectItem key={key} value={key}>
              {titles[key]}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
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
