/*
 * Draws one button for each widget size and reports the one pressed. It keeps no state: the caller
 * holds the size, and the button that equals it is marked as pressed.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { type DashboardWidgetSize, WIDGET_SIZES } from '#client/dashboards/work/widgetLayout.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** Rows and columns. */
const extents = { small: [2, 2], wide: [2, 4], square: [4, 4], large: [4, 6] } as const

interface SizeChoiceProps {
  /** The title of the widget. */
  of: string
  value: DashboardWidgetSize
  onChange: (size: DashboardWidgetSize) => void
}

/**
 * The label is made from the extents, rows first: "wide" is [2, 4] and reads "2 x 4", with the
 * digits of the person's language.
 */
export function SizeChoice({ of, value, onChange }: SizeChoiceProps) {
  const t = useText()
  const { language } = useLanguage()
  return (
    // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a fieldset can not stand in a line
    <div role="group" aria-label={t('{0}: choose a size', of)} className="dash-sizes">
      {WIDGET_SIZES.map(size => (
        <button key={size} type="button" aria-pressed={size === value} onClick={() => onChange(size)}>
          {extents[size].map(extent => formatNumber(extent, language)).join(' x ')}
        </button>
      ))}
    </div>
  )
}
