import '#client/ui/charts/charts.css'
import { activateOnKey } from '#client/ui/charts/activateOnKey.ts'

interface ReportBarShapeProps<Row> {
  x: number
  y: number
  width: number
  height: number
  fill?: string
  stacked?: boolean
  payload: Row
  /** Makes it a button, which `bucketLabel` names. */
  selectBucket?: (row: Row) => void
  bucketLabel?: (row: Row) => string
}

export function ReportBarShape<Row>(props: ReportBarShapeProps<Row>) {
  const { x, y, width, height, fill, stacked, payload, selectBucket, bucketLabel } = props
  if (!(width > 0 && height > 0)) return
  const radius = stacked ? 0 : Math.min(4, width / 3, height / 3)
  const bar = <rect {...{ x, y, width, height, fill }} rx={radius} />
  if (!selectBucket) return bar
  const select = () => selectBucket(payload)
  return (
    <g
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a drawing holds no HTML
      role="button"
      tabIndex={0}
      aria-label={bucketLabel?.(payload)}
      className="rd-chart-target"
      onClick={select}
      onKeyDown={event => activateOnKey(event, select)}
    >
      {bar}
    </g>
  )
}
