import type { ReactNode } from 'react'
import { useText } from '#client/crm/imports/copy.ts'
import { AmountField } from '#client/crm/records/shared/fields/AmountField.tsx'
import { useUsualCurrency } from '#client/crm/records/shared/useUsualCurrency.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { CorrectedProduct } from '#common/crm/imports/records.ts'

/** What a file says of a product, as far as people can put it right. */
export function toCorrectable({ title, input }: RecordOf<'CrmImportRow'>): CorrectedProduct {
  const { name = title ?? '', fields = {} } = input?.product ?? {}
  const known = (['code', 'unitPrice', 'currency', 'unit'] as const).filter(each => typeof fields[each] === 'string')
  return { name, ...Object.fromEntries(known.map(each => [each, fields[each]])) }
}

interface ProductCorrectionProps {
  product: CorrectedProduct
  onChange: (product: CorrectedProduct) => void
  /** Why. */
  children: ReactNode
}

/** Puts right what a file says of a product. The row itself stays as it was. */
export function ProductCorrection({ product, onChange, children }: ProductCorrectionProps) {
  const t = useText()
  const usual = useUsualCurrency()
  const { name, code = '', unitPrice = '', currency = usual, unit = '' } = product
  const change = (next: Partial<CorrectedProduct>) => onChange({ ...product, ...next })
  return (
    <fieldset className="grid gap-lg" aria-label={t('Correct this row')}>
      <FormField label={t('Name')}>
        <Input dir="auto" maxLength={200} value={name} onChange={({ target }) => change({ name: target.value })} />
      </FormField>
      <FormField label={t('Code')}>
        <Input dir="ltr" maxLength={60} value={code} onChange={({ target }) => change({ code: target.value })} />
      </FormField>
      <AmountField
        label={t('Price')}
        amount={unitPrice}
        onAmount={next => change({ unitPrice: next, currency })}
        currency={currency}
        onCurrency={next => change({ currency: next })}
      />
      <FormField label={t('Unit')}>
        <Input dir="auto" maxLength={40} value={unit} onChange={({ target }) => change({ unit: target.value })} />
      </FormField>
      {children}
    </fieldset>
  )
}
