import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useText } from '#client/crm/collections/copy.ts'
import { saveCommissionRule } from '#client/crm/collections/data.ts'
import { AmountUnitField } from '#client/crm/forecasts/shared/AmountUnitField.tsx'
import { useUsualUnit } from '#client/crm/forecasts/shared/useUsualUnit.ts'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import { compareDecimals } from '#common/core/decimals.ts'
import { COMMISSION_BASES, type CommissionBasis, type CommissionRule } from '#common/crm/collections/records.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

const fresh: Omit<CommissionRule, 'timezone' | 'currency' | 'amountUnit'> = {
  label: '',
  credited_email: '',
  ratePercent: '0',
  basis: 'OBSERVED_COLLECTED',
  startsOn: '',
  endsOn: '',
}

interface CommissionRuleEditorProps {
  onSaved: (id: string) => void
  onClose: () => void
}

/** Who gets which part of what, for the deals that they were the first to win. */
export function CommissionRuleEditor({ onSaved, onClose }: CommissionRuleEditorProps) {
  const t = useText()
  const request = useRequest('COMMISSION_RULE')
  const { people } = useCrmPeople()
  const timezone = useTimeZone()
  const usual = useUsualUnit()
  const [typed, setTyped] = useState<Partial<CommissionRule>>({})
  const fields: CommissionRule = { ...fresh, ...usual, timezone, ...typed }
  const [isReviewed, setIsReviewed] = useReview(fields)
  const change = (next: Partial<CommissionRule>) => setTyped(before => ({ ...before, ...next }))
  const { startsOn, endsOn } = fields
  const label = fields.label.trim()
  const isReversed = !!startsOn && !!endsOn && endsOn < startsOn
  const { isWrong, field: rateField } = useTypedDecimal({
    value: fields.ratePercent,
    isPercent: true,
    isFit: rate => isAmount(rate) && compareDecimals(rate, '100') <= 0,
    onChange: next => next !== undefined && change({ ratePercent: next || '0' }),
  })
  const bases: Record<CommissionBasis, string> = {
    OBSERVED_COLLECTED: t('Observed cumulative collected'),
    OBSERVED_INVOICE_NET: t('Observed invoice net'),
  }
  const isWhole = !!label && !!fields.credited_email && !!startsOn && !!endsOn
  async function save() {
    const input = { ...fields, label, reviewed: true } as const
    const { id } = await request.send(saveCommissionRule, input, label)
    onSaved(id)
  }
  return (
    <FormDialog
      title={t('Commission proposal rule')}
      saveLabel={t('Save rule')}
      canSave={isWhole && !isReversed && !isWrong && isReviewed}
      save={save}
      request={request}
      onClose={onClose}
    >
      <FormField label={t('Rule name')}>
        <Input
          dir="auto"
          maxLength={200}
          value={fields.label}
          onChange={event => change({ label: event.target.value })}
        />
      </FormField>
      <ChoiceField
        label={t('First-win credited salesperson')}
        value={fields.credited_email}
        onChange={credited_email => change({ credited_email })}
        placeholder={t('Select')}
        options={people.map(({ email, name }) => [email, name])}
      />
      <ChoiceField
        label={t('Proposal basis')}
        value={fields.basis}
        onChange={basis => change({ basis })}
        options={COMMISSION_BASES.map(each => [each, bases[each]])}
      />
      <div className="grid grid-cols-2 gap-md">
        <AmountUnitField value={fields} onChange={change} />
        <FormField label={t('Rate percent')} error={isWrong ? t('Write a number such as 2.5.') : undefined}>
          <Input {...rateField} />
        </FormField>
      </div>
      <div className="grid grid-cols-2 gap-md max-md:grid-cols-1">
        <DayField label={t('Credit period starts')} value={startsOn} onChange={startsOn => change({ startsOn })} />
        <DayField
          label={t('Credit period ends')}
          value={endsOn}
          onChange={endsOn => change({ endsOn })}
          error={isReversed ? t('The last day comes before the first one.') : undefined}
        />
      </div>
      <FormField label={t('Time zone')}>
        <TimeZonePicker value={fields.timezone} onChange={timezone => change({ timezone })} />
      </FormField>
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed this proposal-only rule.')}
      </Checkbox>
    </FormDialog>
  )
}
