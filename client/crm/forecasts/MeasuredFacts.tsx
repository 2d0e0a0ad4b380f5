import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/forecasts/copy.ts'
import { readInvoiceChoices } from '#client/crm/forecasts/data.ts'
import { AmountUnitField } from '#client/crm/forecasts/shared/AmountUnitField.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import type { SalesTarget } from '#common/crm/forecasts/records.ts'

interface MeasuredFactsProps {
  fields: SalesTarget
  onChange: (next: Partial<SalesTarget>) => void
}

/** Whose invoices a target counts, and what of them. */
export function MeasuredFacts({ fields, onChange }: MeasuredFactsProps) {
  const t = useText()
  const { records, isLoading, error, reload } = useRecords('CrmAccountingConnection', { sort: 'name' })
  const { measure, connectionId = '', productCode, amountUnit = '', currency } = fields
  return (
    <>
      <ChoiceField
        label={t('Accounting source')}
        value={connectionId}
        onChange={connectionId => onChange({ connectionId, productCode: '', amountUnit: '' })}
        placeholder={t('Select')}
        hint={!isLoading && !error && !records.length ? t('No accounting system is connected yet.') : undefined}
        options={records.map(({ id, name }) => [id, name])}
      />
      <ErrorNotice error={error} onRetry={reload} />
      {connectionId &&
        (measure === 'PRODUCT_QUANTITY' ? (
          <ObservedProduct
            key={connectionId}
            connection_id={connectionId}
            value={JSON.stringify([productCode, amountUnit])}
            onChange={onChange}
          />
        ) : (
          <AmountUnitField connection_id={connectionId} value={{ currency, amountUnit }} onChange={onChange} />
        ))}
    </>
  )
}

interface ObservedProductProps {
  connection_id: string
  value: string
  onChange: (next: Pick<SalesTarget, 'productCode' | 'amountUnit'>) => void
}

function ObservedProduct({ connection_id, value, onChange }: ObservedProductProps) {
  const t = useText()
  const { answer, error, reload } = useAnswer(() => readInvoiceChoices({ connection_id }))
  if (error) return <ErrorNotice error={error} onRetry={reload} />
  return (
    <ChoiceField
      label={t('Observed product')}
      value={value}
      onChange={key => {
        const [productCode, amountUnit] = JSON.parse(key) as [string, string]
        onChange({ productCode, amountUnit })
      }}
      placeholder={t('Select')}
      hint={answer && !answer.products.length ? t('No invoice says what was sold.') : undefined}
      options={(answer?.products ?? []).map(({ productCode, unit, label }) => [
        JSON.stringify([productCode, unit]),
        [...new Set([label, productCode, unit])].filter(Boolean).join(' · '),
      ])}
    />
  )
}
