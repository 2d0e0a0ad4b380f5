import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import { isPercent, NumberCell } from '#client/crm/commercial/NumberCell.tsx'
import type { TypedDuties } from '#client/crm/commercial/typedLines.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { type QuotationTaxBasis, TAX_BASES } from '#common/crm/commercial/records.ts'
import { taxBasisLabel } from '#common/crm/records/recordLabels.ts'

interface TaxOptionsProps {
  value: TypedDuties
  /** Whether it takes part in the discount of the whole document. */
  isEligible: boolean
  onChange: (patch: TypedDuties) => void
}

/** How tax, levy and the discount of the whole document go with an item or a charge. */
export function QuoteLineTaxOptions({ value, isEligible, onChange }: TaxOptionsProps) {
  const t = useText()
  const { language } = useLanguage()
  const labelOf = (basis: QuotationTaxBasis) =>
    basis === 'EXEMPT' ? t('Exempt · no charge') : taxBasisLabel(basis, language)
  const bases = TAX_BASES.map(basis => [basis, labelOf(basis)] as const)
  return (
    <>
      <ChoiceField
        label={t('Tax basis')}
        value={value.taxBase ?? 'DISCOUNTED_NET'}
        onChange={taxBase => onChange({ taxBase })}
        options={bases}
      />
      <NumberCell
        label={t('Levy %')}
        hasLabel
        value={value.levy ?? '0'}
        isFit={isPercent}
        onChange={levy => onChange({ levy })}
      />
      <ChoiceField
        label={t('Levy basis')}
        value={value.levyBase ?? 'DISCOUNTED_NET'}
        onChange={levyBase => onChange({ levyBase })}
        options={bases}
      />
      <Checkbox checked={isEligible} onCheckedChange={isOn => onChange({ documentDiscountEligible: isOn })}>
        {t('Eligible for document discount')}
      </Checkbox>
    </>
  )
}
