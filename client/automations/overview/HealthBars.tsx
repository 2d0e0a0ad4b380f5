import type { AutomationRunStatus } from '#common/automations/model/run.ts'

const BARS = 8
const looks: { [Status in AutomationRunStatus]?: string } = {
  FAILED: 'is-failed',
  BLOCKED: 'is-failed',
  UNKNOWN: 'is-failed',
  SKIPPED: 'is-skipped',
  CANCELLED: 'is-skipped',
}

/** The last runs of a rule, the newest at the end. A word beside them says the same. */
export function HealthBars({ runs }: { runs: readonly { status: AutomationRunStatus }[] }) {
  return (
    <span aria-hidden className="automation-bars">
      {Array.from({ length: BARS }, (_, at) => {
        const run = runs[BARS - 1 - at]
        return <i key={at} className={run ? looks[run.status] : 'is-none'} />
      })}
    </span>
  )
}
