import { FormSelect } from '#client/forms/shared/controls/FormSelect.tsx'
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { RegistrationNumberField } from '#client/office/shared/RegistrationNumberField.tsx'
import { chosenSeries } from '#common/office/registration.ts'

/** Nobody types an official number. Some forms let people choose its series. */
export default function RegistrationControl(props: FormControlProps) {
  const t = useText()
  const { field, value, onChange, workspaceId, isPublic } = props
  if (!isPublic)
    return <RegistrationNumberField field={field} value={value} onChange={onChange} workspaceId={workspaceId} />
  const { mode, choices = [] } = field.registration ?? {}
  if (mode !== 'select') return <p className="rd-hint">{t('The official number comes when the form is sent.')}</p>
  return (
    <FormSelect
      none={t('Numbering series')}
      value={chosenSeries(value) ?? ''}
      onChange={series_id => onChange(series_id ? { series_id } : null)}
      options={choices.map(({ id, name, prefix }) => [id, [name, prefix].filter(Boolean).join(' · ')])}
    />
  )
}
