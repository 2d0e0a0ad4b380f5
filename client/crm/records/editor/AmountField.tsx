import { useMemo, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/records/editor/copy.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { Decimal } from '#common/core/decimals.ts'
import { locales } from '#common/core/text/numbers.ts'
import { parseLocalizedDecimal } from '#common/fields/localNumbers.ts'

interface Price {
  amount: Decimal
  currency: string
}

interface AmountFieldProps extends Price {
  onChange: (price: Partial<Price>) => void
}

/** What most people here are paid in comes first. */
const usual = ['IRR', 'EUR', 'USD', 'TRY', 'GBP', 'AED']

/** How much, exactly as it was typed, and in which currency. */
export function AmountField({ amount, currency, onChange }: AmountFieldProps) {
  const t = useText()
  const { language } = useLanguage()
  const { decimal } = useCrmFormatters()
  /** While somebody types: a text that is no number yet is theirs alone. */
  const [typed, setTyped] = useState<string>()
  const isWrong = !!typed?.trim() && !isAmount(parseLocalizedDecimal(typed, language))
  const names = useMemo(() => new Intl.DisplayNames(locales[language], { type: 'currency' }), [language])
  const nameOf = (code: string) => names.of(code) ?? code
  const codes = [...new Set([...usual, currency, ...Intl.supportedValuesOf('currency')])]
  return (
    <FormField label={t('Amount')} error={isWrong ? t('Write an amount such as {0}.', decimal('1250.5')) : undefined}>
      <div className="flex gap-sm">
        <Input
          inputMode="decimal"
          dir="ltr"
          maxLength={30}
          value={typed ?? decimal(amount)}
          onFocus={({ currentTarget }) => {
            setTyped(amount === '0' ? '' : decimal(amount))
            requestAnimationFrame(() => currentTarget.select())
          }}
          onChange={({ target: { value } }) => {
            setTyped(value)
            const next = value.trim() ? parseLocalizedDecimal(value, language) : '0'
            if (isAmount(next)) onChange({ amount: next })
          }}
          onBlur={() => isWrong || setTyped(undefined)}
        />
        <ChoiceMenu
          value={currency}
          options={codes.map(code => ({
            value: code,
            name: `${code} ${nameOf(code)}`,
            look: `${code} · ${nameOf(code)}`,
          }))}
          onChange={currency => onChange({ currency })}
        >
          <button
            type="button"
            className="rd-field w-auto shrink-0"
            aria-label={`${t('Currency')}: ${nameOf(currency)}`}
          >
            {currency}
          </button>
        </ChoiceMenu>
      </div>
    </FormField>
  )
}

/** As the server takes it. */
const isAmount = (amount: Decimal | undefined): amount is Decimal => !!amount && /^\d{1,15}(\.\d{1,4})?$/.test(amount)
