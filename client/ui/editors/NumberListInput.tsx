import { useState } from 'react'
import { Input } from '#client/ui/kit/Input.tsx'
import { toLatinDigits } from '#common/core/text/numbers.ts'

interface NumberListInputProps {
  label: string
  value: readonly number[]
  onChange: (numbers: number[]) => void
  disabled?: boolean
}

/** The numbers in a text such as "1, 15", written in whichever digits. Nothing if it is something else. */
export function readNumberList(text: string) {
  const parts = toLatinDigits(text)
    .split(/[,،]/)
    .map(part => part.trim())
  return parts.every(part => /^\d+$/.test(part)) ? parts.map(Number) : undefined
}

/** Several whole numbers in one line. */
export function NumberListInput({ label, value, onChange, disabled }: NumberListInputProps) {
  const shown = value.join(', ')
  const [typed, setTyped] = useState<string>()
  const text = typed ?? shown
  return (
    <Input
      type="text"
      dir="ltr"
      inputMode="numeric"
      aria-label={label}
      aria-invalid={!readNumberList(text)}
      disabled={disabled}
      value={text}
      onChange={event => {
        setTyped(event.target.value)
        const numbers = readNumberList(event.target.value)
        if (numbers) onChange(numbers)
      }}
      onBlur={() => {
        if (!readNumberList(text)) onChange([])
        setTyped(undefined)
      }}
    />
  )
}
