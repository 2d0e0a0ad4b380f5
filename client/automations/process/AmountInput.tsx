import { type ComponentProps, useState } from 'react'
import { Input } from '#client/ui/kit/Input.tsx'
import { parseAmountIn } from '#common/automations/process/parseProcessAmount.ts'
import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

interface AmountInputProps extends Omit<ComponentProps<typeof Input>, 'value' | 'onChange'> {
  value: number | null
  /** In whose digits it begins. */
  language: Language
  /** Null for what is no amount. */
  onChange: (amount: number | null) => void
}

/** An amount, in the digits of any language. What somebody types stays as they type it. */
export function AmountInput({ value, language, onChange, ...props }: AmountInputProps) {
  const write = (amount: number | null) =>
    amount === null ? '' : formatNumber(amount, language, { maximumFractionDigits: 12 })
  const [typed, setTyped] = useState(() => write(value))
  const [known, setKnown] = useState(value)
  if (value !== known) {
    setKnown(value)
    // It was changed elsewhere, and not by what is typed here.
    if (parseAmountIn(language, typed) !== value) setTyped(write(value))
  }
  return (
    <Input
      dir="ltr"
      inputMode="decimal"
      value={typed}
      onChange={({ target }) => {
        setTyped(target.value)
        onChange(parseAmountIn(language, target.value))
      }}
      {...props}
    />
  )
}
