import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useText } from '#client/crm/forecasts/copy.ts'
import { saveForecast } from '#client/crm/forecasts/data.ts'
import { CurrencyChoice } from '#client/crm/foundation/shared/CurrencyChoice.tsx'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { useUsualCurrency } from '#client/crm/records/shared/useUsualCurrency.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import { clockIn } from '#common/core/text/timeZones.ts'
import type { ForecastSnapshotRequest } from '#common/crm/forecasts/functions.ts'

const EVERYBODY = 'all'

const beginning = (timezone: string): Omit<ForecastSnapshotRequest, 'currency'> => ({
  label: '',
  timezone,
  asOfDate: clockIn(timezone, new Date()).day,
  closesFrom: '',
  closesTo: '',
  visibility: 'PRIVATE',
  owner_email: '',
})

interface ForecastSnapshotEditorProps {
  onSaved: (id: string) => void
  onClose: () => void
}

/** Which deals to look at, and how they stood when. */
export function ForecastSnapshotEditor({ onSaved, onClose }: ForecastSnapshotEditorProps) {
  const t = useText()
  const request = useRequest('FORECAST_SNAPSHOT')
  const { people, isLoading } = useCrmPeople()
  const timezone = useTimeZone()
  const currency = useUsualCurrency()
  const [typed, setTyped] = useState<Omit<ForecastSnapshotRequest, 'currency'> & { currency?: string }>(() =>
    beginning(timezone),
  )
  const fields = { currency, ...typed }
  const set =
    <Name extends keyof ForecastSnapshotRequest>(name: Name) =>
    (value: ForecastSnapshotRequest[Name]) =>
      setTyped(before => ({ ...before, [name]: value }))
  const label = fields.label.trim()
  const isReversed = !!fields.closesFrom && !!fields.closesTo && fields.closesTo < fields.closesFrom
  async function save() {
    const { id } = await request.send(saveForecast, { ...fields, label }, label)
    onSaved(id)
  }
  return (
    <FormDialog
      title={t('Save a historical forecast snapshot')}
      saveLabel={t('Save historical forecast')}
      canSave={!!label && !!fields.asOfDate && !isReversed}
      save={save}
      request={request}
      onClose={onClose}
    >
      <FormField label={t('Forecast name')}>
        <Input dir="auto" maxLength={200} value={fields.label} onChange={event => set('label')(event.target.value)} />
      </FormField>
      <FormField label={t('Currency; no conversion')}>
        <CurrencyChoice value={fields.currency} onChange={set('currency')} />
      </FormField>
      <ChoiceField
        label={t('Owner at observation')}
        value={fields.owner_email || EVERYBODY}
        onChange={owner => set('owner_email')(owner === EVERYBODY ? '' : owner)}
        options={[
          [EVERYBODY, t('All permitted records')],
          ...(isLoading ? [] : people.map(({ email, name }) => [email, name] as const)),
        ]}
      />
      <DayField label={t('Observation date; Gregorian')} value={fields.asOfDate} onChange={set('asOfDate')} required />
      <FormField label={t('Time zone')}>
        <TimeZonePicker value={fields.timezone} onChange={set('timezone')} />
      </FormField>
      <DayField
        label={t('Expected close from; Gregorian, optional')}
        value={fields.closesFrom}
        onChange={set('closesFrom')}
      />
      <DayField
        label={t('Expected close until; Gregorian, optional')}
        value={fields.closesTo}
        onChange={set('closesTo')}
        error={isReversed ? t('The last day comes before the first one.') : undefined}
      />
      <ChoiceField
        label={t('Report audience')}
        value={fields.visibility}
        onChange={set('visibility')}
        options={[
          ['PRIVATE', t('Private')],
          ['WORKSPACE', t('Authorized workspace managers; original record access applies')],
        ]}
      />
    </FormDialog>
  )
}
