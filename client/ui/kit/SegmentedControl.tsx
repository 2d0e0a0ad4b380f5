import './Segments.css'
import type { ComponentType, ReactNode } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { tabKeys } from '#client/ui/kit/tabKeys.ts'

export interface SegmentOption<Value extends string = string> {
  value: Value
  label: ReactNode
  icon?: ComponentType
}

interface SegmentedControlProps<Value extends string> {
  value: Value
  onValueChange: (value: Value) => void
  options?: SegmentOption<Value>[]
  size?: 'md' | 'sm'
  ariaLabel?: string
  className?: string
}

/** A choice between a few views, which all stand in sight. A tick marks the chosen one. */
export function SegmentedControl<Value extends string>(props: SegmentedControlProps<Value>) {
  const { value, onValueChange, options = [], size = 'md', ariaLabel, className } = props
  return (
    <div
      role="tablist"
      aria-label={ariaLabel}
      className={classNames('rd-segmented-control', size === 'sm' && 'is-sm', className)}
    >
      {options.map(option => (
        <Segment key={option.value} option={option} isChosen={option.value === value} onChoose={onValueChange}>
          {option.value === value && <CheckGlyph className="rd-segment-check" />}
        </Segment>
      ))}
    </div>
  )
}

interface SegmentProps<Value extends string> {
  option: SegmentOption<Value>
  isChosen: boolean
  onChoose: (value: Value) => void
  children?: ReactNode
}

export function Segment<Value extends string>({ option, isChosen, onChoose, children }: SegmentProps<Value>) {
  const { value, label, icon: Icon } = option
  return (
    <button
      type="button"
      role="tab"
      aria-selected={isChosen}
      data-active={isChosen}
      tabIndex={isChosen ? 0 : -1}
      onClick={() => onChoose(value)}
      onKeyDown={tabKeys}
      className="rd-segment"
    >
      {Icon && <Icon aria-hidden />}
      {label}
      {children}
    </button>
  )
}
