import { useText } from '#client/crm/products/shared/copy.ts'
import type { Records } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { USUAL_QUANTITY_DECIMALS } from '#common/crm/products/units.ts'

interface ProductUnitSummaryProps {
  product: Pick<Records['CrmProduct'], 'unit' | 'quantityDecimals'>
}

/** In what a product is counted, and how finely. */
export function ProductUnitSummary({
  product: { unit, quantityDecimals = USUAL_QUANTITY_DECIMALS },
}: ProductUnitSummaryProps) {
  const t = useText()
  return (
    <p dir="auto" className="type-caption text-muted">
      {joinFacts([
        unit && t('Base unit: {0}', unit),
        quantityDecimals ? t('Up to {0} quantity decimal places', quantityDecimals) : t('Whole quantities only'),
      ])}
    </p>
  )
}
