import './Field.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useFormField } from '#client/ui/kit/FormField.tsx'

/** Grows with what is written in it, from `rows` up to the max-height that its class gives. */
export function Textarea({ className, rows = 3, style, ...props }: ComponentProps<'textarea'>) {
  return (
    <textarea
      rows={rows}
      dir="auto"
      className={classNames('rd-field', className)}
      style={{ minHeight: `calc(${rows}lh + 14px)`, ...style }} // what grows with its text does not heed the rows
      {...useFormField()}
      {...props}
    />
  )
}
