/*
 * Draws a plain `select` from pairs of value and label, and hands the chosen value on as a string.
 */
import '#client/ui/kit/Field.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useFormField } from '#client/ui/kit/FormField.tsx'

interface FormSelectProps extends Omit<ComponentProps<'select'>, 'value' | 'onChange'> {
  value: string
  onChange: (value: string) => void
  options: readonly (readonly [value: string, label: string])[]
  /** Chooses nothing. */
  none?: string
}

/** The browser's own choice: visitors wait for no script of ours, and a phone shows its wheel. */
export function FormSelect({ value, onChange, options, none, className, ...props }: FormSelectProps) {
  // The caller's props come after `useFormField()`, so `id={undefined}` takes the field's id away
  // from this select. With `none` given, choosing nothing reports an empty string, and
  // `data-empty` marks that state for the styles.
  return (
    <select
      className={classNames('rd-field form-select', className)}
      data-empty={!value || undefined}
      value={value}
      onChange={({ target }) => onChange(target.value)}
      {...useFormField()}
      {...props}
    >
      {none !== undefined && <option value="">{none}</option>}
      {options.map(([value, label]) => (
        <option key={value} value={value}>
          {label}
        </option>
      ))}
    </select>
  )
}
