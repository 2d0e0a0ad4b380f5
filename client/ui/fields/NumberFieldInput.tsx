import './FieldInputs.css'
import { useRef, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useSaveOnLeave } from '#client/ui/editors/useSaveOnLeave.ts'
import { useFormField } from '#client/ui/kit/FormField.tsx'
import { formatLocalizedNumber, parseLocalizedNumber, typedNumber } from '#common/fields/localNumbers.ts'

interface NumberFieldInputProps {
  label: string
  value: number | null
  /** Null for an emptied field. Answers false or null if the value was not saved. */
  onChange: (value: number | null) => unknown
  /** Saves when the person leaves the field, instead of with each digit. */
  commitOnBlur?: boolean
  /** Hears when somebody comes and goes: meanwhile they do not see what others make of the number. */
  onEditing?: (isEditing: boolean) => void
  placeholder?: string
  className?: string
}

interface TypedNumber {
  text: string
  /** What was stored when the person came, or has been saved since. */
  seen: number | null
}

/** A number, typed and shown as the language writes it. What is no number leaves the old one. */
export function NumberFieldInput(props: NumberFieldInputProps) {
  const { label, value, onChange, commitOnBlur = false, onEditing, placeholder = '–' } = props
  const { language } = useLanguage()
  const [typed, setTyped] = useState<TypedNumber>()
  const latest = useRef(typed)
  const keep = (next?: TypedNumber) => setTyped((latest.current = next))

  function commit({ text, seen }: TypedNumber) {
    const next = text.trim() ? parseLocalizedNumber(text, language) : null
    if (next === undefined || next === seen) return
    if (latest.current) keep({ text, seen: next })
    void onChange(next)
  }
  function leave() {
    const { current: typed } = latest
    keep()
    if (typed) commit(typed)
  }
  useSaveOnLeave(leave)

  return (
    <input
      aria-label={label}
      inputMode="decimal"
      placeholder={placeholder}
      className={props.className ?? 'custom-field-input'}
      {...useFormField()}
      value={typed?.text ?? (value === null ? '' : formatLocalizedNumber(value, language))}
      onFocus={({ currentTarget: field }) => {
        const isWhole = field.selectionStart === 0 && field.selectionEnd === field.value.length
        keep({ text: value === null ? '' : typedNumber(value, language), seen: value })
        // Whoever comes with Tab types over the number, also if it is written in another way as soon as they are there.
        if (isWhole) queueMicrotask(() => field.select())
        onEditing?.(true)
      }}
      onChange={event => {
        const next = { text: event.target.value, seen: typed ? typed.seen : value }
        keep(next)
        if (!commitOnBlur) commit(next)
      }}
      onBlur={() => {
        leave()
        onEditing?.(false)
      }}
      onKeyDown={event => {
        if (event.key === 'Enter') event.currentTarget.blur()
        if (event.key === 'Escape') keep()
      }}
    />
  )
}
