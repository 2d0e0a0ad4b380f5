import { useState } from 'react'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import type { WidgetGroup } from '#client/dashboards/saved/useWidgetGroups.ts'
import { WidgetTable } from '#client/dashboards/saved/WidgetTable.tsx'
import { DashboardSeriesPlot } from '#client/ui/charts/DashboardSeriesPlot.tsx'
import { ReportBars } from '#client/ui/charts/ReportBars.tsx'
import { ReportRing } from '#client/ui/charts/ReportRing.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { BYTE_ORDER_MARK, toCsvText } from '#common/core/toCsvText.ts'
import type { WidgetType } from '#common/dashboards/saved/widgetQuery.ts'

interface WidgetChartsProps {
  type: WidgetType
  title: string
  groups: WidgetGroup[]
  /** Leads to the tasks of one group. */
  onSelect: (id: string) => void
}

/** The same groups as bars, a line, a ring or a table, whichever somebody likes to look at. */
export default function WidgetCharts({ type, title, groups, onSelect }: WidgetChartsProps) {
  const t = useText()
  const [view, setView] = useState<'bar' | 'line' | 'area' | 'donut' | 'table'>(type === 'PIE_CHART' ? 'donut' : 'bar')

  async function save() {
    const lines = [[t('Group'), t('Count')], ...groups.map(({ name, value }) => [name, String(value)])]
    const file = new Blob([BYTE_ORDER_MARK + toCsvText(lines)], { type: 'text/csv;charset=utf-8;' })
    try {
      await downloadBlob(file, 'dashboard-chart.csv')
    } catch (error) {
      toast({ title: localizeUiError(error), variant: 'destructive' })
    }
  }

  const series = [
    {
      key: 'value' as const,
      name: t('Count'),
      color: groups[0]!.color,
      useRowColors: true,
      onSelect: (group: WidgetGroup) => onSelect(group.id),
    },
  ]
  return (
    <>
      <div className="mb-md flex items-center justify-between gap-sm">
        <SegmentedControl
          size="sm"
          ariaLabel={t('Chart view')}
          value={view}
          onValueChange={setView}
          options={[
            { value: 'bar', label: t('Bars') },
            { value: 'line', label: t('Line') },
            { value: 'area', label: t('Area') },
            { value: 'donut', label: t('Ring') },
            { value: 'table', label: t('Table') },
          ]}
        />
        <RiridaIconButton label={t('Export chart data')} onClick={save}>
          <RiridaDownload size={16} />
        </RiridaIconButton>
      </div>
      {view === 'table' && <WidgetTable groups={groups} onSelect={onSelect} />}
      {view === 'donut' && (
        <ReportRing
          label={title}
          rows={groups.map(({ name, ...group }) => ({ ...group, label: name }))}
          onSelect={onSelect}
        />
      )}
      {view === 'bar' && <ReportBars compact rows={groups} series={series} />}
      {(view === 'line' || view === 'area') && (
        <DashboardSeriesPlot kind={view} group={t('Group')} rows={groups} series={series} />
      )}
    </>
  )
}
