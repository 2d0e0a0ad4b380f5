import { memo, type RefObject, useState } from 'react'
import { useText } from '#client/crm/commercial/copy.ts'
import { ItemDetails } from '#client/crm/commercial/ItemDetails.tsx'
import { ItemName, type Offered } from '#client/crm/commercial/ItemName.tsx'
import { CellName, isPercent, NumberCell } from '#client/crm/commercial/NumberCell.tsx'
import { QuoteLineSource } from '#client/crm/commercial/QuoteLineSource.tsx'
import { QuoteLineTaxOptions } from '#client/crm/commercial/QuoteLineTaxOptions.tsx'
import { type PricedLine, type TypedLine, withoutProduct } from '#client/crm/commercial/typedLines.ts'
import { CrmAmount } from '#client/crm/foundation/shared/CrmValue.tsx'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { Decimal } from '#common/core/decimals.ts'
import { isSameAmount } from '#common/crm/commercial/choosePrice.ts'
import type { ProductPrices } from '#common/crm/commercial/pricing/priceSources.ts'
import { isQuantityOf } from '#common/crm/products/units.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

export interface LineActions {
  change: (key: string, patch: Partial<TypedLine>) => void
  remove: (key: string) => void
  /** Takes the place of the item, as one product or as several. */
  choose: (key: string, offered: Offered) => void
}

interface QuoteLineProps {
  line: PricedLine
  product?: ProductPrices['product']
  at: number
  total: Decimal
  isOnly: boolean
  customer_id: string
  currency: string
  /** As they are by then: a line is drawn again only when it changes itself. */
  actions: RefObject<LineActions>
}

/** An item of a quotation while somebody writes it. */
export const QuoteLine = memo(function QuoteLine(props: QuoteLineProps) {
  const { line, product, at, total, isOnly, customer_id, currency, actions } = props
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  const { key, name, unit, productId, usual, discountAmount } = line
  const change = (patch: Partial<TypedLine>) => actions.current.change(key, patch)

  function rename(next: string) {
    // Whoever empties it goes on with something else.
    change({ name: next, ...(!next && productId && withoutProduct) })
  }
  function typePrice(unitPrice: Decimal) {
    const isUsual = !!usual && !!unitPrice && isSameAmount(unitPrice, usual.unitPrice)
    change({ unitPrice, ...(productId && { source: isUsual ? undefined : { sourceKind: 'MANUAL' } }) })
  }
  return (
    <fieldset aria-label={t('Item {0}', at + 1)} className="quote-line" data-line={key}>
      <label className="quote-line-name">
        <CellName>{t('Item')}</CellName>
        <ItemName value={name} onChange={rename} onChoose={offered => actions.current.choose(key, offered)} />
      </label>
      <NumberCell
        label={t('Quantity')}
        value={line.quantity}
        isFit={text => isAmount(text) && (!product || isQuantityOf(product, text))}
        onChange={quantity => change({ quantity })}
      />
      <label>
        <CellName>{t('Unit')}</CellName>
        <Input
          dir="auto"
          maxLength={50}
          disabled={!!productId}
          value={unit}
          onChange={event => change({ unit: event.target.value })}
        />
      </label>
      <NumberCell label={t('Price')} value={line.unitPrice} isMoney isFit={isAmount} onChange={typePrice} />
      {discountAmount === undefined ? (
        <NumberCell
          label={t('Discount %')}
          value={line.discount}
          isFit={isPercent}
          onChange={discount => change({ discount })}
        />
      ) : (
        <span className="quote-line-total">
          <CellName>{t('Discount')}</CellName>
          <CrmAmount amount={discountAmount || '0'} />
        </span>
      )}
      <NumberCell
        label={t('Tax %')}
        value={line.tax}
        isFit={isPercent}
        onChange={tax => change({ tax, ...(productId && { hasOwnTax: true }) })}
      />
      <output className="quote-line-total">
        <CellName>{t('Total')}</CellName>
        <CrmAmount amount={total} />
      </output>
      <RiridaIconButton
        label={`${t('Details')}: ${name || t('Item {0}', at + 1)}`}
        aria-expanded={isOpen}
        onClick={() => setIsOpen(!isOpen)}
      >
        <RiridaSliders size={16} />
      </RiridaIconButton>
      <RiridaIconButton
        label={`${t('Remove')}: ${name || t('Item {0}', at + 1)}`}
        disabled={isOnly}
        data-remove
        onClick={() => actions.current.remove(key)}
      >
        <RiridaTrash size={16} />
      </RiridaIconButton>
      {productId && (
        <div className="quote-line-price">
          {line.needsReason && (
            <label className="rd-field quote-reason">
              <span className="text-muted">{t('Reason')}</span>
              <input
                dir="auto"
                maxLength={1000}
                placeholder={t('Why it costs something else')}
                value={line.overrideReason ?? ''}
                onChange={event => change({ overrideReason: event.target.value })}
              />
            </label>
          )}
          <QuoteLineSource
            line={line}
            isGone={product?.archived}
            customer_id={customer_id}
            currency={currency}
            onChoose={source => change({ source, unitPrice: line.unitPrice })}
          />
        </div>
      )}
      {isOpen && (
        <div className="quote-details">
          <ItemDetails line={line} product={product} change={change} />
          <QuoteLineTaxOptions value={line} isEligible={line.documentDiscountEligible !== false} onChange={change} />
        </div>
      )}
    </fieldset>
  )
})
