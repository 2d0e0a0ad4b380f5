import './Select.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { labelIdOf, useFormField } from '#client/ui/kit/FormField.tsx'

/** A field that opens something to choose from, and shows what was chosen. Its name says the label and that. */
export function FieldTrigger({ className, ...props }: ComponentProps<'button'>) {
  const { id, ...field } = useFormField()
  return (
    <button
      type="button"
      id={id}
      // The label alone would take the place of what the button shows.
      aria-labelledby={id && `${labelIdOf(id)} ${id}`}
      className={classNames('rd-field rd-select-trigger', className)}
      {...field}
      {...props}
    />
  )
}
