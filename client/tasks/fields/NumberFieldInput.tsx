import { useRef, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useSaveOnLeave } from '#client/tasks/editors/useSaveOnLeave.ts'
import { formatLocalizedNumber, parseLocalizedNumber, typedNumber } from '#common/fields/localNumbers.ts'

interface NumberFieldInputProps {
  label: string
  value: number | null
  /** Null for an emptied field. Answers false or null if the value was not saved. */
  onChange: (value: number | null) => unknown
  /** Saves when the person leaves the field, instead of with each digit. */
  commitOnBlur?: boolean
}

/** A number, typed and shown as the language writes it. What is no number leaves the old one. */
export function NumberFieldInput({ label, value, onChange, commitOnBlur = false }: NumberFieldInputProps) {
  const { language } = useLanguage()
  const [typed, setTyped] = useState<string>()
  const latest = useRef(typed)
  const keep = (next?: string) => setTyped((latest.current = next))

  function commit(text: string) {
    const next = text.trim() ? parseLocalizedNumber(text, language) : null
    if (next !== undefined && next !== value) void onChange(next)
  }
  function leave() {
    const { current: text } = latest
    keep()
    if (text !== undefined) commit(text)
  }
  useSaveOnLeave(leave)

  return (
    <input
      aria-label={label}
      inputMode="decimal"
      placeholder="–"
      className="custom-field-input"
      value={typed ?? (value === null ? '' : formatLocalizedNumber(value, language))}
      onFocus={() => keep(value === null ? '' : typedNumber(value, language))}
      onChange={event => {
        keep(event.target.value)
        if (!commitOnBlur) commit(event.target.value)
      }}
      onBlur={leave}
      onKeyDown={event => {
        if (event.key === 'Enter') event.currentTarget.blur()
        if (event.key === 'Escape') keep()
      }}
    />
  )
}
