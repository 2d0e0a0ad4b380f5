import { useText } from '#client/planning/copy.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

export interface Metric {
  key: string
  label: string
  /** Empty for what nobody knows. */
  value: string
  isRisk?: boolean
  /** Leads to the tasks that it counts. */
  onSelect?: () => void
  isChosen?: boolean
}

/** Figures beside each other. */
export function MetricList({ items }: { items: readonly Metric[] }) {
  const t = useText()
  return (
    <ul className="report-metrics">
      {items.map(({ key, label, value, isRisk, onSelect, isChosen }) => {
        const words = (
          <>
            <b className={classNames(isRisk && 'is-at-risk')}>{value || t('No data')}</b>
            <span>{label}</span>
          </>
        )
        return (
          <li key={key}>
            {onSelect ? (
              <button type="button" aria-pressed={isChosen} onClick={onSelect}>
                {words}
              </button>
            ) : (
              <div>{words}</div>
            )}
          </li>
        )
      })}
    </ul>
  )
}
