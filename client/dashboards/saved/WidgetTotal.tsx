import '#client/dashboards/saved/saved.css'
import { AnimatedNumber } from '#client/ui/motion/AnimatedNumber.tsx'
import { type Decimal, toDecimal } from '#common/core/decimals.ts'

interface WidgetTotalProps {
  title: string
  /** Amounts are texts, which are exact. */
  value: number | Decimal
  /** As people read it. */
  say: (value: number | Decimal) => string
  onOpen: () => void
}

/** All that a widget counts, as one large number. */
export const WidgetTotal = ({ title, value, say, onOpen }: WidgetTotalProps) => (
  <button type="button" className="saved-widget-total" onClick={onOpen} aria-label={`${title}: ${say(value)}`}>
    <bdi dir="ltr">
      <AnimatedNumber
        value={value}
        formatter={shown => {
          if (shown === Number(value)) return say(value)
          return say(typeof value === 'number' ? Math.round(shown) : toDecimal(Math.round(shown)))
        }}
      />
    </bdi>
  </button>
)
