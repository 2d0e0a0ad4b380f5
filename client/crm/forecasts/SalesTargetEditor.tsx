import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useText } from '#client/crm/forecasts/copy.ts'
import { saveSalesTarget } from '#client/crm/forecasts/data.ts'
import { MeasuredFacts } from '#client/crm/forecasts/MeasuredFacts.tsx'
import { useUsualUnit } from '#client/crm/forecasts/shared/useUsualUnit.ts'
import { useTargetWords } from '#client/crm/forecasts/useTargetWords.ts'
import { CurrencyChoice } from '#client/crm/foundation/shared/CurrencyChoice.tsx'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { countsWins, type SalesTarget, TARGET_MEASURES, TARGET_SCOPES } from '#common/crm/forecasts/records.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

const fresh: Omit<SalesTarget, 'timezone' | 'currency' | 'amountUnit'> = {
  label: '',
  scope: 'REP',
  scopeId: '',
  measure: 'WON_VALUE',
  target: '0',
  connectionId: '',
  productCode: '',
  startsOn: '',
  endsOn: '',
}

interface SalesTargetEditorProps {
  /** Missing for a new one. */
  target?: RecordOf<'CrmSalesTarget'>
  onSaved: (id: string) => void
  onClose: () => void
}

/** Who should reach what, and between which days. */
export function SalesTargetEditor({ target, onSaved, onClose }: SalesTargetEditorProps) {
  const t = useText()
  const request = useRequest('SALES_TARGET', target?.id)
  const { scopes, measures, territories, whose } = useTargetWords()
  const { people, teams, isLoading } = useCrmPeople()
  const timezone = useTimeZone()
  const usual = useUsualUnit(!target)
  const [typed, setTyped] = useState<Partial<SalesTarget>>({})
  const fields = Object.fromEntries(
    Object.entries({ ...fresh, ...usual, timezone }).map(([name, value]) => {
      const key = name as keyof SalesTarget
      return [key, typed[key] ?? target?.[key] ?? value]
    }),
  ) as unknown as SalesTarget
  const change = (next: Partial<SalesTarget>) => setTyped(before => ({ ...before, ...next }))
  const { scope, scopeId, measure, startsOn, endsOn } = fields
  const { isWrong, field: amountField } = useTypedDecimal({
    value: fields.target,
    isMoney: true,
    isFit: isAmount,
    onChange: next => next !== undefined && change({ target: next || '0' }),
  })
  const offered: (readonly [string, string])[] =
    scope === 'REP'
      ? people.map(({ email, name }) => [email, name])
      : (scope === 'TEAM' ? teams : territories).map(({ id, name }) => [id, name])
  const isKnown = !scopeId || offered.some(([id]) => id === scopeId)
  const isReversed = !!startsOn && !!endsOn && endsOn < startsOn
  const label = fields.label.trim()
  const isWhole =
    countsWins(measure) ||
    (!!fields.connectionId && (measure === 'PRODUCT_QUANTITY' ? !!fields.productCode : !!fields.amountUnit))
  async function save() {
    const input = { ...fields, label, target_id: target?.id, revision: target?.record_revision }
    const { id } = await request.send(saveSalesTarget, input, label)
    onSaved(id)
  }
  return (
    <FormDialog
      title={t('Sales target configuration')}
      saveLabel={t('Save target')}
      canSave={!!label && !!scopeId && !!startsOn && !!endsOn && !isReversed && !isWrong && isWhole}
      save={save}
      request={request}
      onClose={onClose}
    >
      <FormField label={t('Target name')}>
        <Input
          dir="auto"
          maxLength={200}
          value={fields.label}
          onChange={event => change({ label: event.target.value })}
        />
      </FormField>
      <ChoiceField
        label={t('Target scope')}
        value={scope}
        onChange={scope => change({ scope, scopeId: '' })}
        options={TARGET_SCOPES.map(each => [each, scopes[each]])}
      />
      <ChoiceField
        label={scopes[scope]}
        value={scopeId}
        onChange={scopeId => change({ scopeId })}
        placeholder={t('Select')}
        hint={!isLoading && !isKnown ? t('Previous selection; access checked on save') : undefined}
        options={isKnown ? offered : [[scopeId, whose(fields)], ...offered]}
      />
      <ChoiceField
        label={t('Measure')}
        value={measure}
        onChange={next => {
          // Pieces and money are counted in other units.
          const isOther = (next === 'PRODUCT_QUANTITY') !== (measure === 'PRODUCT_QUANTITY')
          change({ measure: next, ...(isOther && { amountUnit: '', productCode: '' }) })
        }}
        options={TARGET_MEASURES.map(each => [each, measures[each]])}
      />
      {!countsWins(measure) && <MeasuredFacts fields={fields} onChange={change} />}
      <FormField label={t('Target amount')} error={isWrong ? t('Write a number such as 1200.') : undefined}>
        <div className="flex gap-sm">
          <Input {...amountField} />
          {measure === 'WON_VALUE' && (
            <CurrencyChoice value={fields.currency} onChange={currency => change({ currency })} />
          )}
        </div>
      </FormField>
      <div className="grid grid-cols-2 gap-md max-md:grid-cols-1">
        <DayField
          label={t('Starts on (inclusive, Gregorian)')}
          value={startsOn}
          onChange={startsOn => change({ startsOn })}
        />
        <DayField
          label={t('Ends on (inclusive, Gregorian)')}
          value={endsOn}
          onChange={endsOn => change({ endsOn })}
          error={isReversed ? t('The last day comes before the first one.') : undefined}
        />
      </div>
      <FormField label={t('Time zone')}>
        <TimeZonePicker value={fields.timezone} onChange={timezone => change({ timezone })} />
      </FormField>
    </FormDialog>
  )
}
