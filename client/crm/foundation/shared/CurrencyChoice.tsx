import '#client/ui/kit/Field.css'
import { useMemo } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/foundation/copy.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { usualCurrencies } from '#common/core/currencies.ts'
import { locales } from '#common/core/text/numbers.ts'

interface CurrencyChoiceProps {
  /** Such as EUR. */
  value: string
  onChange: (currency: string) => void
}

export function CurrencyChoice({ value, onChange }: CurrencyChoiceProps) {
  const t = useText()
  const { language } = useLanguage()
  const options = useMemo(() => {
    const names = new Intl.DisplayNames(locales[language], { type: 'currency' })
    const codes = [...new Set([...usualCurrencies, value, ...Intl.supportedValuesOf('currency')])]
    return codes.map(code => ({ value: code, name: `${code} ${names.of(code)}`, look: `${code} · ${names.of(code)}` }))
  }, [language, value])
  const name = options.find(option => option.value === value)!.name
  return (
    <ChoiceMenu value={value} options={options} onChange={onChange}>
      <button type="button" className="rd-field w-auto shrink-0" aria-label={`${t('Currency')}: ${name}`}>
        {value}
      </button>
    </ChoiceMenu>
  )
}
