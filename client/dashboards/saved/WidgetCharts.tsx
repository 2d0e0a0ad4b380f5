import { useText } from '#client/dashboards/saved/copy.ts'
import type { WidgetGroup } from '#client/dashboards/saved/useWidgetGroups.ts'
import { DashboardSeriesPlot } from '#client/ui/charts/DashboardSeriesPlot.tsx'
import { ReportRing } from '#client/ui/charts/ReportRing.tsx'

interface WidgetChartsProps {
  view: 'line' | 'area' | 'donut'
  title: string
  groups: WidgetGroup[]
  /** Leads to the tasks of one group. */
  onSelect: (id: string) => void
}

/** What takes more to draw than bars. */
export default function WidgetCharts({ view, title, groups, onSelect }: WidgetChartsProps) {
  const t = useText()
  if (view === 'donut')
    return (
      <ReportRing
        label={title}
        totalLabel={t('Shown')} // what belongs to several groups counts in each
        rows={groups.map(({ name, ...group }) => ({ ...group, label: name }))}
        onSelect={onSelect}
      />
    )
  const series = [
    {
      key: 'value' as const,
      name: t('Count'),
      color: 'var(--chart-plain)',
      onSelect: (group: WidgetGroup) => onSelect(group.id),
    },
  ]
  return <DashboardSeriesPlot kind={view} group={t('Group')} rows={groups} series={series} />
}
