import { useText } from '#client/crm/commercial/copy.ts'
import { isPercent } from '#client/crm/commercial/NumberCell.tsx'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import type { DocumentDiscount } from '#common/crm/commercial/records.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

interface DocumentDiscountFieldProps {
  value: DocumentDiscount
  currency: string
  onChange: (discount: DocumentDiscount) => void
}

/** What comes off the whole: an amount, or so many percent. */
export function DocumentDiscountField({ value: { kind, value }, currency, onChange }: DocumentDiscountFieldProps) {
  const t = useText()
  const isFit = kind === 'PERCENT' ? isPercent : isAmount
  const { isWrong, field } = useTypedDecimal({
    value,
    isPercent: kind === 'PERCENT',
    isMoney: kind === 'AMOUNT',
    isFit,
    onChange: next => onChange({ kind, value: next === undefined ? '' : next || '0' }),
  })
  return (
    <span className="rd-field quote-off">
      <input {...field} aria-label={t('Document discount')} aria-invalid={isWrong || undefined} />
      <ChoiceMenu
        value={kind}
        options={[
          { value: 'PERCENT', look: t('Percent') },
          { value: 'AMOUNT', look: t('Amount') },
        ]}
        // 5 % are not 5 euros.
        onChange={next => next !== kind && onChange({ kind: next as DocumentDiscount['kind'], value: '0' })}
      >
        <button type="button" aria-label={t('Percent or amount')}>
          {kind === 'PERCENT' ? t('%') : currency}
          <ChevronDownGlyph />
        </button>
      </ChoiceMenu>
    </span>
  )
}
