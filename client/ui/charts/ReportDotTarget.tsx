import '#client/ui/charts/charts.css'
import { activateOnKey } from '#client/ui/charts/activateOnKey.ts'

interface ReportDotTargetProps {
  cx?: number
  cy?: number
  fill: string
  label: string
  /** Missing where it counts nothing. */
  onSelect?: () => void
}

/** A point of a line, with enough room around it for a finger. */
export function ReportDotTarget({ cx, cy, fill, label, onSelect }: ReportDotTargetProps) {
  if (!Number.isFinite(cx) || !Number.isFinite(cy)) return
  const dot = <circle cx={cx} cy={cy} r={3.5} fill={fill} stroke="var(--rd-layer)" strokeWidth={1.5} />
  if (!onSelect) return dot
  return (
    <g
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a drawing holds no HTML
      role="button"
      tabIndex={0}
      aria-label={label}
      className="rd-chart-target"
      onClick={onSelect}
      onKeyDown={event => activateOnKey(event, onSelect)}
    >
      <circle cx={cx} cy={cy} r={11} fill="transparent" />
      {dot}
    </g>
  )
}
