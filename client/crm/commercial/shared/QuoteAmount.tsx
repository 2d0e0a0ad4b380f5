import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { currencyName } from '#common/core/currencies.ts'
import type { Decimal } from '#common/core/decimals.ts'
import { inPlacesOf } from '#common/crm/commercial/calculateQuotation.ts'

interface QuoteAmountProps {
  amount: Decimal
  currency: string
  /** Names the currency too. */
  isNamed?: boolean
}

/** An amount of a quotation as on paper: with the places of its currency, so that the numbers stand below each other. */
export function QuoteAmount({ amount, currency, isNamed }: QuoteAmountProps) {
  const { language } = useLanguage()
  const { decimal } = useCrmFormatters()
  return (
    <bdi dir="ltr">
      {decimal(inPlacesOf(currency, amount))}
      {isNamed && ` ${currencyName(currency, language)}`}
    </bdi>
  )
}
