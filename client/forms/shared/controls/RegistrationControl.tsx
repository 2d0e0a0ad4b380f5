/*
 * Says when the official number comes, and offers a choice of series where there is something to
 * choose.
 */
import { FormSelect } from '#client/forms/shared/controls/FormSelect.tsx'
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { chosenSeries } from '#common/office/registration.ts'

/** Nobody types an official number. Some forms let people choose its series. */
export default function RegistrationControl({ field, value, onChange }: FormControlProps) {
  const t = useText()
  const { mode, trigger, choices = [] } = field.registration ?? {}
  const isLate = trigger === 'finalize' || !choices.length
  const hint = isLate ? t('The official number comes later.') : t('The official number comes when the form is sent.')
  // A single series leaves nothing to decide, unless the mode is `deferred`: then the menu stays,
  // because its empty option means to complete it later.
  if (!choices.length || (choices.length === 1 && mode !== 'deferred')) return <bdi className="rd-hint">{hint}</bdi>
  // The answer holds just the id of the series, and the empty option turns it into null.
  return (
    <FormSelect
      none={t('Choose series / complete later')}
      value={chosenSeries(value) ?? ''}
      onChange={series_id => onChange(series_id ? { series_id } : null)}
      options={choices.map(({ id, name, prefix }) => [id, joinFacts([name, prefix])])}
    />
  )
}
