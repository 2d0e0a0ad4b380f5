import './Range.css'
import type { ComponentProps, CSSProperties } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

interface RangeProps extends Omit<ComponentProps<'input'>, 'type' | 'onChange'> {
  value: number
  max: number
  onChange: (value: number) => void
  'aria-label': string
}

/** A value that people push along a line, from 0 on. */
export function Range({ value, max, onChange, className, style, ...props }: RangeProps) {
  const share = max > 0 ? Math.min(1, value / max) : 0
  return (
    <input
      type="range"
      min={0}
      max={max}
      value={value}
      onChange={event => onChange(event.target.valueAsNumber)}
      className={classNames('rd-range', className)}
      style={{ '--value': `${share * 100}%`, ...style } as CSSProperties}
      {...props}
    />
  )
}
