import './Chip.css'
import './touch.css'
import type { ComponentProps } from 'react'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'

/** A quiet button above a list: narrows it, or opens what can be set. `aria-pressed` says whether it is on. */
export function Chip({ count, className, children, ...props }: ComponentProps<'button'> & { count?: number }) {
  return (
    <button type="button" className={classNames('rd-chip rd-touch', className)} {...props}>
      {children}
      {count !== undefined && <BadgeNumber>{count}</BadgeNumber>}
    </button>
  )
}
