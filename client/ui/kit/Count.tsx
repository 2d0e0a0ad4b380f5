import './Count.css'
import type { ComponentProps } from 'react'
import { useNumber } from '#client/core/text/useNumber.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

interface CountProps extends ComponentProps<'span'> {
  value: number
  /** "danger": someone needs you. "unread": something is new. Without a tone it only says how many. */
  tone?: 'unread' | 'danger' | 'primary'
}

/** A number beside a name. Above 99 it says "99+". Nothing at 0. */
export function Count({ value, tone, className, ...props }: CountProps) {
  const number = useNumber()
  if (value <= 0) return null
  const digits = number(Math.min(value, 99))
  return (
    <span className={classNames('rd-count', tone && `rd-count--${tone}`, className)} {...props}>
      {value > 99 ? `${digits}+` : digits}
    </span>
  )
}
