import '#client/dashboards/saved/saved.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

interface WidgetTotalProps {
  title: string
  value: number | string
  onOpen: () => void
}

/** All that a widget counts, as one large number. */
export function WidgetTotal({ title, value, onOpen }: WidgetTotalProps) {
  const { language } = useLanguage()
  const text = formatNumber(Number(value), language)
  return (
    <button type="button" className="saved-widget-total" onClick={onOpen} aria-label={`${title}: ${text}`}>
      {text}
    </button>
  )
}
