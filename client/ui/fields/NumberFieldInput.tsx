import './FieldInputs.css'
import { useRef, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useSaveOnLeave } from '#client/ui/editors/useSaveOnLeave.ts'
import { useNumberCheck } from '#client/ui/fields/useNumberCheck.ts'
import { useFormField } from '#client/ui/kit/FormField.tsx'
import {
  formatLocalizedNumber,
  parseLocalizedNumber,
  typedNumber,
  withoutStrokes,
} from '#common/fields/localNumbers.ts'

interface NumberFieldInputProps {
  label: string
  value: number | null
  isMoney?: boolean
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
  /** What was stored when they left it, though it can't be read. */
  left?: number | null
}

/**
 * A number, typed and shown as the language writes it. As long as it can't be read, there is none, and its form isn't saved
 * (`showWrongField`). Where the field saves itself, it shows the old one again once it is left.
 */
export function NumberFieldInput(props: NumberFieldInputProps) {
  const { label, value, isMoney, onChange, commitOnBlur = false, onEditing, placeholder = '–' } = props
  const { language } = useLanguage()
  const [known, setTyped] = useState<TypedNumber>()
  const latest = useRef(known)
  const keep = (next?: TypedNumber) => setTyped((latest.current = next))
  const typed = known?.left === undefined || known.left === value ? known : undefined
  const read = (text: string) =>
    text.trim() ? parseLocalizedNumber(isMoney ? withoutStrokes(text) : text, language) : null
  const isWrong = !!typed && read(typed.text) === undefined
  const field = useFormField()
  const ref = useNumberCheck(isWrong)

  function commit({ text, seen }: TypedNumber) {
    // Of "2.500.000", "2.5" was a number: nobody has meant that.
    const next = read(text) ?? null
    if (next === seen) return
    if (latest.current) keep({ text, seen: next })
    void onChange(next)
  }
  function leave() {
    const { current: typed } = latest
    keep()
    if (typed && !(commitOnBlur && read(typed.text) === undefined)) commit(typed)
  }
  useSaveOnLeave(leave)

  return (
    <input
      aria-label={label}
      inputMode="decimal"
      placeholder={placeholder}
      className={props.className ?? 'custom-field-input'}
      {...field}
      aria-invalid={isWrong || field['aria-invalid']}
      ref={ref}
      value={typed?.text ?? (value === null ? '' : formatLocalizedNumber(value, language))}
      onFocus={({ currentTarget: input }) => {
        const isWhole = input.selectionStart === 0 && input.selectionEnd === input.value.length
        if (!isWrong) keep({ text: value === null ? '' : typedNumber(value, language), seen: value })
        // Whoever comes with Tab types over the number, also if it is written in another way as soon as they are there.
        if (isWhole) queueMicrotask(() => input.select())
        onEditing?.(true)
      }}
      onChange={event => {
        const next = { text: event.target.value, seen: typed ? typed.seen : value }
        keep(next)
        if (!commitOnBlur) commit(next)
      }}
      onBlur={({ currentTarget: { form } }) => {
        if (isWrong && (form || !commitOnBlur)) keep({ ...typed, left: value })
        else leave()
        onEditing?.(false)
      }}
      onKeyDown={event => {
        if (event.key === 'Enter') event.currentTarget.blur()
        if (event.key === 'Escape') keep()
      }}
    />
  )
}
