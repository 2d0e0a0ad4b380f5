import '#client/ui/kit/Field.css'
import { useMemo } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/foundation/copy.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { spokenCurrency, usualCurrencies } from '#common/core/currencies.ts'
import { locales } from '#common/core/text/numbers.ts'

interface CurrencyChoiceProps {
  /** Such as EUR. */
  value: string
  /** People can say that they have written tomans. */
  hasToman?: boolean
  onChange: (currency: string) => void
}

export function CurrencyChoice({ value, hasToman = false, onChange }: CurrencyChoiceProps) {
  const t = useText()
  const { language } = useLanguage()
  const options = useMemo(() => {
    const names = new Intl.DisplayNames(locales[language], { type: 'currency' })
    const codes = new Set([...usualCurrencies, value, ...Intl.supportedValuesOf('currency')])
    codes.delete('TOMAN')
    const options = [...codes].map(code => {
      const name = names.of(code)
      return { value: code, name: `${code} ${name}`, look: `${code} · ${name}` }
    })
    const toman = spokenCurrency('TOMAN', language)
    return hasToman ? [{ value: 'TOMAN', name: toman, look: toman }, ...options] : options
  }, [language, value, hasToman])
  const { name } = options.find(option => option.value === value)!
  return (
    <ChoiceMenu value={value} options={options} onChange={onChange}>
      <button type="button" className="rd-field w-auto shrink-0" aria-label={`${t('Currency')}: ${name}`}>
        {value === 'TOMAN' ? name : value}
      </button>
    </ChoiceMenu>
  )
}
