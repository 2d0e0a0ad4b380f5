import type { ChartKind } from '#client/dashboards/charts/chartKinds.ts'
import type { DrawChart } from '#client/dashboards/charts/DashboardCharts.tsx'
import { useText } from '#client/dashboards/work/copy.ts'
import { type DashboardRow, hasNumbers } from '#client/dashboards/work/dashboardRows.ts'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'
import { UnreadWidget } from '#client/dashboards/work/widgets/UnreadWidget.tsx'
import { describeTaskPriority } from '#common/tasks/priorities.ts'

const colors: Record<string, string> = {
  overdue: 'var(--rd-danger)',
  soon: 'var(--chart-soon)',
  completed: 'var(--chart-done)',
  meetings: 'var(--chart-second)',
  updated: 'var(--chart-second)',
}

/** What is late is red, what is due today amber, and what is far away pale. */
const dueColors: Record<string, string> = {
  overdue: 'var(--rd-danger)',
  dueToday: 'var(--chart-soon)',
  next7Days: 'var(--chart-second)',
  later: 'var(--chart-plain)',
  noDueDate: 'color-mix(in srgb, var(--chart-plain) 45%, var(--color-bg-elevated))',
}

function colorOf(set: ChartKind['set'], { key = '', color }: DashboardRow) {
  if (set === 'priorityRows') return describeTaskPriority(key === 'critical' ? 'urgent' : key).color
  return dueColors[key] ?? color
}

/** A chart of the library. */
export default function LibraryChart({ kind, draw }: { kind: ChartKind; draw: DrawChart }) {
  const t = useText()
  const { rows, follow, meetings } = useFigures()
  const { set, form, series = ['value'] } = kind
  const names: Record<string, string> = {
    value: t('Tasks'),
    tasks: t('Tasks'),
    meetings: t('Meetings'),
    minutes: t('Minutes'),
    overdue: t('Overdue'),
    soon: t('Due soon'),
    otherOpen: t('Other open'),
    open: t('Open'),
    completed: t('Completed'),
    created: t('Created'),
    updated: t('Changed'),
  }
  const isMeetings = ['responseRows', 'organizerRows', 'acceptedRows'].includes(set)
  if (!meetings.isCounted && (isMeetings || series.includes('meetings') || series.includes('minutes')))
    return <UnreadWidget {...meetings} />
  const source = rows[set] as readonly DashboardRow[]
  if (!hasNumbers(source, series)) return <p className="dash-none">{t('Nothing here yet.')}</p>
  return draw({
    form,
    title: t(kind.title),
    rows: source.map(row => ({
      ...row,
      name: row.name ?? row.day ?? '',
      value: row.value ?? null,
      color: colorOf(set, row),
    })),
    series: series.map(key => ({
      key,
      name: key === 'value' && isMeetings ? t('Meetings') : names[key]!,
      color: colors[key] ?? 'var(--chart-plain)',
    })),
    onSelect: (row, key) => follow(set, row, key),
    onTotal: () => follow(set),
  })
}
