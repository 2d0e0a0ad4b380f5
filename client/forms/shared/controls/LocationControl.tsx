/*
 * Asks for a kind of place and its address, and keeps both in one record. Visitors get a plain
 * input, while others get the lazily loaded field with the map. Both write the address through
 * `changeAddress`, so the stored shape is the same.
 */
import { type ChangeEvent, Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FormSelect } from '#client/forms/shared/controls/FormSelect.tsx'
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { Input } from '#client/ui/kit/Input.tsx'
import { isRecord } from '#common/core/isRecord.ts'
import { locationTitles } from '#common/forms/answerNames.ts'
import { FORM_LOCATION_TITLES } from '#common/forms/answers.ts'
import { locationText } from '#common/maps/locationText.ts'

/** With a map. Visitors only say where it is, and the map stands beside their answer. */
const LocationField = lazyPage(
  async () => ({ default: (await import('#client/ui/map/LocationField.tsx')).LocationField }),
  'LocationField',
)

/** What kind of place it is, and where. */
export default function LocationControl({ field, value, onChange, isPublic }: FormControlProps) {
  const t = useText()
  const titles = locationTitles(useLanguage().language)
  // An answer that is no record is taken as the address: 'Main Square' becomes an empty title with
  // that address, and null an empty address. The first change then stores a record.
  const place = isRecord(value) ? value : { title: '', address: value ?? '' }
  const title = typeof place.title === 'string' ? place.title : ''
  // What was known of another place goes with it.
  const changeAddress = ({ target }: ChangeEvent<HTMLInputElement>) => onChange({ title, address: target.value })
  // A new title spreads `place` and so keeps what else is known of it, unlike a new address. The
  // select gives up the field's id, and is named by its own `aria-label` instead.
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
      {isPublic ? (
        <Input
          aria-required={field.required}
          placeholder={field.placeholder}
          value={locationText(place)}
          onChange={changeAddress}
        />
      ) : (
        <Suspense fallback={<div className="rd-field" />}>
          <LocationField label={field.label} placeholder={field.placeholder} value={place} onChange={changeAddress} />
        </Suspense>
      )}
    </div>
  )
}
