import { useState } from 'react'
import { useText } from '#client/crm/commercial/copy.ts'
import { CellName, isPercent, NumberCell } from '#client/crm/commercial/NumberCell.tsx'
import { QuoteLineTaxOptions } from '#client/crm/commercial/QuoteLineTaxOptions.tsx'
import type { TypedExtra } from '#client/crm/commercial/typedLines.ts'
import { CrmAmount } from '#client/crm/foundation/shared/CrmValue.tsx'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { Decimal } from '#common/core/decimals.ts'
import type { ChargeBasis } from '#common/crm/commercial/records.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

interface ChargeLineProps {
  charge: TypedExtra
  total: Decimal
  onChange: (charge: TypedExtra) => void
  onRemove: () => void
}

/** What comes on top of the items, such as shipping. */
export function ChargeLine({ charge, total, onChange, onRemove }: ChargeLineProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  const { key, label, basis, value, tax } = charge
  const change = (patch: Partial<TypedExtra>) => onChange({ ...charge, ...patch })
  const name = label || t('Charge')
  const isFixed = basis === 'FIXED'
  return (
    <fieldset aria-label={name} className="quote-line quote-charge" data-line={key}>
      <label className="quote-line-name">
        <CellName>{t('Charge')}</CellName>
        <Input
          dir="auto"
          maxLength={200}
          placeholder={t('Such as shipping')}
          value={label}
          onChange={event => change({ label: event.target.value })}
        />
      </label>
      <div className="quote-basis">
        <CellName>{t('Charge basis')}</CellName>
        <Select
          value={basis}
          onValueChange={next =>
            // A percentage is no amount.
            change({ basis: next as ChargeBasis, ...((next === 'FIXED') !== isFixed && { value: '' }) })
          }
        >
          <SelectTrigger aria-label={t('Charge basis')}>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value="FIXED">{t('Fixed amount')}</SelectItem>
            <SelectItem value="LINE_GROSS">{t('% of items before discounts')}</SelectItem>
            <SelectItem value="LINE_NET">{t('% of items after item discounts')}</SelectItem>
          </SelectContent>
        </Select>
      </div>
      <NumberCell
        key={basis}
        label={isFixed ? t('Price') : t('Percent')}
        value={value}
        isMoney={isFixed}
        isFit={isFixed ? isAmount : isPercent}
        onChange={next => change({ value: next })}
      />
      <NumberCell
        label={t('Tax %')}
        className="quote-charge-tax"
        value={tax}
        isFit={isPercent}
        onChange={next => change({ tax: next })}
      />
      <output className="quote-line-total">
        <CellName>{t('Total')}</CellName>
        <CrmAmount amount={total} />
      </output>
      <RiridaIconButton label={`${t('Details')}: ${name}`} aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
        <RiridaSliders size={16} />
      </RiridaIconButton>
      <RiridaIconButton label={`${t('Remove')}: ${name}`} data-remove onClick={onRemove}>
        <RiridaTrash size={16} />
      </RiridaIconButton>
      {isOpen && (
        <div className="quote-details">
          <QuoteLineTaxOptions value={charge} isEligible={!!charge.documentDiscountEligible} onChange={change} />
        </div>
      )}
    </fieldset>
  )
}
