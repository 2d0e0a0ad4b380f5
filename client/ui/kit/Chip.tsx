import './Chip.css'
import './touch.css'
import type { ComponentProps } from 'react'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'

interface ChipProps extends ComponentProps<'button'> {
  count?: number
  /** Turns something on that does not narrow the list. */
  isSwitch?: boolean
}

/** A quiet button above a list: narrows it, or opens what can be set. `aria-pressed` says whether it is on. */
export function Chip({ count, isSwitch, className, children, ...props }: ChipProps) {
  return (
    <button
      type="button"
      className={classNames('rd-chip rd-touch', isSwitch && 'rd-chip--switch', className)}
      {...props}
    >
      {children}
      {count !== undefined && <BadgeNumber>{count}</BadgeNumber>}
    </button>
  )
}
