import '#client/ui/kit/Count.css'
import './NumberChip.css'
import type { ComponentProps } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { formatChipCount } from '#client/ui/text/formatChipCount.ts'

interface NumberChipProps extends Omit<ComponentProps<'span'>, 'children'> {
  value: string | number | null | undefined
  tone?: 'primary' | 'neutral' | 'danger' | 'unread'
  size?: 'md' | 'compact'
  /** "floating" sits on the corner of what it stands in. */
  placement?: 'inline' | 'floating'
  max?: number
  hideZero?: boolean
  /** Arrives with a little movement, for a number that has just grown. */
  animated?: boolean
  ariaLabel?: string
  ariaHidden?: boolean
}

/** A count on a small ground. Where the name beside it says nothing about it, give it an `ariaLabel`. */
export function NumberChip({
  value,
  tone = 'primary',
  size = 'md',
  placement = 'inline',
  max,
  hideZero,
  animated,
  ariaLabel,
  ariaHidden,
  className,
  ...props
}: NumberChipProps) {
  const { language } = useLanguage()
  const text = formatChipCount(value, { max, hideZero, language })
  if (!text) return null
  return (
    <span
      data-number-chip="true"
      data-number-chip-value={Number(value)}
      aria-hidden={ariaHidden || undefined}
      // A label counts only on what has a role.
      {...(!ariaHidden && ariaLabel && { role: 'img', 'aria-label': ariaLabel })}
      className={classNames(
        'rd-count',
        tone !== 'neutral' && `rd-count--${tone}`,
        `ririda-number-chip--${size}`,
        `ririda-number-chip--${placement}`,
        animated && 'ririda-number-chip--animated',
        className,
      )}
      {...props}
    >
      <BadgeNumber>{text}</BadgeNumber>
    </span>
  )
}
