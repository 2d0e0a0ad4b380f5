import type { ReactNode } from 'react'
import { useText } from '#client/crm/commercial/copy.ts'
import { QuoteAmount } from '#client/crm/commercial/shared/QuoteAmount.tsx'
import type { Decimal } from '#common/core/decimals.ts'
import { taken } from '#common/crm/commercial/paper/quotationRows.ts'
import type { QuotationBreakdown } from '#common/crm/commercial/records.ts'

const names = {
  gross: 'Items before discounts',
  lineDiscount: 'Item discounts',
  documentDiscount: 'Document discount',
  net: 'Items after discounts',
  charges: 'Shipping and extra charges',
  tax: 'Tax',
  levy: 'Levy',
} as const satisfies Record<keyof QuotationBreakdown, string>
const parts = Object.keys(names) as (keyof typeof names)[]

interface QuoteSumsProps {
  breakdown?: QuotationBreakdown
  total: Decimal
  currency: string
  /** Only what there is: somebody still writes it. */
  isShort?: boolean
  /** The total is that of one cycle. */
  isPerCycle?: boolean
  /** Asks for the discount of the whole document, and stands in its row. */
  children?: ReactNode
}

/** What a quotation comes to, and how. */
export function QuoteSums({ breakdown, total, currency, isShort, isPerCycle, children }: QuoteSumsProps) {
  const t = useText()
  return (
    <dl className="quote-sums">
      {breakdown &&
        parts
          .filter(
            part =>
              !isShort || (Number(breakdown[part]) && part !== 'net') || (!!children && part === 'documentDiscount'),
          )
          .map(part => (
            <div key={part}>
              <dt>
                {t(names[part])}
                {part === 'documentDiscount' && children}
              </dt>
              <dd>
                <bdi dir="ltr">
                  {taken.includes(part) && Number(breakdown[part]) > 0 && '−'}
                  <QuoteAmount amount={breakdown[part]} currency={currency} />
                </bdi>
              </dd>
            </div>
          ))}
      <div className="quote-total">
        <dt>{isPerCycle ? t('Per-cycle total') : t('Total')}</dt>
        <dd>
          <QuoteAmount isNamed amount={total} currency={currency} />
        </dd>
      </div>
    </dl>
  )
}
