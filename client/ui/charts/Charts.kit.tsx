import { useLanguage } from '#client/core/text/useLanguage.ts'
import { BreakdownChart } from '#client/ui/charts/BreakdownChart.tsx'
import { ChartDataTable } from '#client/ui/charts/ChartDataTable.tsx'
import { DashboardSeriesPlot } from '#client/ui/charts/DashboardSeriesPlot.tsx'
import { ReportBars } from '#client/ui/charts/ReportBars.tsx'
import { ReportRing } from '#client/ui/charts/ReportRing.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

const colors = { open: 'var(--rd-info)', late: 'var(--rd-danger)', done: 'var(--rd-success)' }

export default function Charts() {
  const { language } = useLanguage()
  const rows = [
    { name: say('Winter release', 'نسخهٔ زمستان', 'Kış sürümü'), open: 9, late: 3, done: 6 },
    { name: say('Support queue', 'صف پشتیبانی', 'Destek kuyruğu'), open: 4, late: 0, done: 7 },
    { name: say('Ideas', 'ایده‌ها', 'Fikirler'), open: 12, late: 1, done: 0 },
  ]
  const series = [
    { key: 'open', name: say('Open', 'باز', 'Açık'), color: colors.open, stack: 'tasks', onSelect: () => {} },
    { key: 'late', name: say('Late', 'عقب‌افتاده', 'Gecikmiş'), color: colors.late, stack: 'tasks', onSelect: () => {} },
    { key: 'done', name: say('Done', 'انجام شد', 'Bitti'), color: colors.done, stack: 'tasks', onSelect: () => {} },
  ] as const
  const tasks = say('Open tasks', 'تسک‌های باز', 'Açık görevler')
  return (
    <div className="grid grid-cols-1 gap-xl md:grid-cols-2">
      <div>
        <ReportBars rows={rows} series={series} totalLabel={row => String(row.open + row.late + row.done)} />
        <ChartDataTable rows={rows} series={series} group={say('List', 'لیست', 'Liste')} />
      </div>
      <ReportRing
        label={tasks}
        rows={series.map(({ key, name, color }) => ({ id: key, label: name, color, value: rows[0]![key] }))}
        onSelect={() => {}}
      />
      <DashboardSeriesPlot
        kind="line"
        group={say('Day', 'روز', 'Gün')}
        rows={[9, 8, 8, 5, 3].map((open, at) => ({ name: formatNumber(at + 1, language), open, plan: 9 - at * 2.25 }))}
        series={[
          { key: 'plan', name: say('Plan', 'برنامه', 'Plan'), color: 'var(--rd-text-muted)', isPlan: true },
          { key: 'open', name: tasks, color: colors.open, onSelect: () => {} },
        ]}
      />
      <BreakdownChart
        title={say('Late', 'عقب‌افتاده', 'Gecikmiş')}
        group={say('List', 'لیست', 'Liste')}
        rows={rows}
        series={[{ key: 'late', name: say('Late', 'عقب‌افتاده', 'Gecikmiş'), color: colors.late }]}
        onSelect={() => {}}
        limit={2}
      />
    </div>
  )
}
