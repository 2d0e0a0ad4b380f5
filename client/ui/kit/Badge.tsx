import './Badge.css'
import type { ComponentProps } from 'react'
import { useNumber } from '#client/core/text/useNumber.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

const numeric = /^\p{Nd}{1,3}([,٬]\p{Nd}{3})*\+?$|^\p{Nd}+\+?$/u

export interface BadgeProps extends ComponentProps<'div'> {
  variant?: 'default' | 'secondary' | 'destructive' | 'outline'
}

/** A word or a count on a small ground. */
export function Badge({ variant = 'default', className, children, ...props }: BadgeProps) {
  const isNumber = typeof children === 'number' || (typeof children === 'string' && numeric.test(children))
  return (
    <div
      className={classNames('rd-badge', `rd-badge--${variant}`, isNumber && 'rd-badge--number', className)}
      {...props}
    >
      {isNumber ? <BadgeNumber>{children}</BadgeNumber> : children}
    </div>
  )
}

/** Numbers are written in the digits of the page; texts stay as they are. */
export function BadgeNumber({ children }: { children: string | number }) {
  const number = useNumber()
  const text = typeof children === 'number' ? number(children) : children
  return (
    <span className="rd-badge-number" data-persian-digits={/[۰-۹]/.test(text) ? '' : undefined}>
      {text}
    </span>
  )
}
