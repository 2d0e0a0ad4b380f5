/*
 * Draws a row of tabs without any state of its own: the caller holds the value and hears of a
 * choice through `onValueChange`.
 */
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { Segment, type SegmentOption } from '#client/ui/kit/SegmentedControl.tsx'

interface AppSegmentedControlProps<Value extends string> {
  value: Value
  onValueChange: (value: Value) => void
  /**
   * Only undefined hides the badge, so a count of 0 is shown. The values serve as React keys too
   * and must not repeat.
   */
  options: (SegmentOption<Value> & { count?: number | string })[]
  ariaLabel?: string
  className?: string
}

/** A choice between parts of a page, each with how much is in it. */
export function AppSegmentedControl<Value extends string>(props: AppSegmentedControlProps<Value>) {
  const { value, onValueChange, options, ariaLabel, className } = props
  return (
    <div role="tablist" aria-label={ariaLabel} className={classNames('rd-app-segmented', className)}>
      {options.map(option => (
        <Segment key={option.value} option={option} isChosen={option.value === value} onChoose={onValueChange}>
          {option.count !== undefined && <BadgeNumber>{option.count}</BadgeNumber>}
        </Segment>
      ))}
    </div>
  )
}
