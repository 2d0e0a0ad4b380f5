import './Field.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useFormField } from '#client/ui/kit/FormField.tsx'

/** Words take the direction in which they are written; addresses and numbers always run from left to right. */
const directions: Record<string, 'auto' | 'ltr'> = { text: 'auto', search: 'auto' }

export function Input({ className, type = 'text', ...props }: ComponentProps<'input'>) {
  const look = classNames('rd-field', className)
  return <input type={type} dir={directions[type] ?? 'ltr'} className={look} {...useFormField()} {...props} />
}
