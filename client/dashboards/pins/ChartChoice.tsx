import type { ChosenChart } from '#client/dashboards/charts/chartSelection.ts'
import DashboardChartChooser from '#client/dashboards/charts/DashboardChartChooser.tsx'
import { useFigureRows } from '#client/dashboards/work/useFigureRows.ts'
import { useWorkFigures } from '#client/dashboards/work/useWorkFigures.ts'

export interface ChartToChoose {
  /** The list that the chart is about, or "" for all work. */
  project?: string
  initial?: ChosenChart
  saveLabel: string
  onChoose: (chart: ChosenChart) => void
}

const none: readonly string[] = []

/** Builds a chart for a page outside of the dashboards, or takes one that is ready. */
export default function ChartChoice(props: ChartToChoose & { onClose: () => void }) {
  const { project = '', saveLabel, initial, onChoose, onClose } = props
  const { counted } = useWorkFigures(project)
  const figures = useFigureRows(counted, project)
  return (
    figures && (
      <DashboardChartChooser
        figures={figures}
        selected={none}
        initial={initial}
        saveLabel={saveLabel}
        onAdd={onChoose}
        onClose={onClose}
      />
    )
  )
}
