import type { planningKinds } from '#client/dashboards/charts/chartKinds.ts'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'
import { PlanningSummary } from '#client/planning/shared/PlanningSummary.tsx'

/** What planned work says, on a dashboard. */
export function PlannedChart({ kind: { planning } }: { kind: (typeof planningKinds)[number] }) {
  const { project } = useFigures()
  return <PlanningSummary key={project} query={{ view: planning, ...(project && { location: `list:${project}` }) }} />
}
