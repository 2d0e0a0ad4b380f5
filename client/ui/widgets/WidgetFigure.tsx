import './widgets.css'
import { Link } from 'react-router'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

interface WidgetFigureProps {
  /** Lists what it counts. */
  to: string
  value: number
  label: string
  /** It asks for somebody. */
  isUrgent?: boolean
}

/** A number that leads to what it counts. */
export function WidgetFigure({ to, value, label, isUrgent }: WidgetFigureProps) {
  const { language } = useLanguage()
  return (
    <Link to={to} className="widget-figure" data-urgent={isUrgent}>
      <b>{formatNumber(value, language)}</b>
      <span>{label}</span>
    </Link>
  )
}
