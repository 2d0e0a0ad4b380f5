import './Field.css'
import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

/** Words take the direction in which they are written; addresses and numbers always run from left to right. */
const directions: Record<string, 'auto' | 'ltr'> = { text: 'auto', search: 'auto' }

export function Input({ className, type = 'text', ...props }: ComponentProps<'input'>) {
  return <input type={type} dir={directions[type] ?? 'ltr'} className={classNames('rd-field', className)} {...props} />
}
