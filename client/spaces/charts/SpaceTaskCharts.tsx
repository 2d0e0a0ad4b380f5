import type { ReactNode } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/spaces/charts/copy.ts'
import { ChartDataTable } from '#client/ui/charts/ChartDataTable.tsx'
import { ReportBars } from '#client/ui/charts/ReportBars.tsx'
import { ReportRing } from '#client/ui/charts/ReportRing.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Counts } from '#common/core/search.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'
import { effectiveListStatuses } from '#common/tasks/statusWorkflow.ts'

interface SpaceTaskChartsProps {
  space: RecordOf<'Space'>
  lists: readonly RecordOf<'List'>[]
}

const palette = ['var(--chart-1)', 'var(--chart-2)', 'var(--chart-3)', 'var(--chart-4)', 'var(--chart-5)']
const mostPeople = 12

/** Whose the tasks of a space are, how far they are, and in which lists they lie. The server counts them. */
export default function SpaceTaskCharts({ space, lists }: SpaceTaskChartsProps) {
  const t = useText()
  const { language } = useLanguage()
  const personOf = usePersonOf(space.workspace_id)
  const query = { list_id: lists.map(({ id }) => id).toSorted(), parent_task_id: null, is_archived: false }
  const search = { query, projection: 'task_list', limit: 1 } as const
  const reads = [
    useRecords('Task', { ...search, countBy: 'assignee_emails' }),
    useRecords('Task', { ...search, countBy: 'status' }),
    useRecords('Task', { ...search, countBy: 'list_id' }),
  ]
  const [byPerson, byStatus, byList] = reads.map(({ counts }) => counts)
  if (!byPerson || !byStatus || !byList) {
    const hasFailed = reads.some(({ error }) => error)
    if (!hasFailed) return <WaitingRows className="h-row" />
    return (
      <Notice tone="danger" onRetry={() => reads.forEach(({ reload }) => reload())}>
        {t('The tasks could not be counted.')}
      </Notice>
    )
  }

  const nameOf = (email: string) => (email ? personOf(email).name : t('Nobody'))
  const rowsOf = (counts: Counts, name: (key: string) => string) =>
    Object.entries(counts)
      .filter(([, tasks]) => tasks > 0)
      .toSorted(([, one], [, other]) => other - one)
      .map(([id, tasks], at) => ({ id, name: name(id), tasks, color: palette[at % palette.length] }))
  const people = rowsOf(byPerson, nameOf)
  const inLists = rowsOf(byList, id => lists.find(list => list.id === id)?.name ?? id)
  const offered = lists.flatMap(({ id }) => effectiveListStatuses(space.statuses, id))
  const statuses = new Map<string, { id: string; label: string; value: number; color: string }>()
  for (const [value, tasks] of Object.entries(byStatus)) {
    const status = findStatusOption(offered, { status: value }) ?? { value }
    const label = localizedStatusLabel(status, language)
    const known = statuses.get(label)
    const color = status.color || palette[statuses.size % palette.length]!
    statuses.set(label, { id: label, label, color, value: tasks + (known?.value ?? 0) })
  }
  const series = [{ key: 'tasks', name: t('Tasks'), color: palette[0]!, useRowColors: true }] as const
  return (
    <div className="grid grid-cols-1 gap-xl lg:grid-cols-2">
      <Chart title={t('Tasks by Assignee')}>
        <ReportBars rows={people.slice(0, mostPeople)} series={series} />
        <ChartDataTable rows={people} series={series} group={t('Assignee')} />
      </Chart>
      <Chart title={t('Workload by Status')}>
        <ReportRing
          label={t('Workload by Status')}
          rows={[...statuses.values()].toSorted((one, other) => other.value - one.value)}
        />
      </Chart>
      <Chart title={t('Tasks by List')} className="lg:col-span-2">
        <ReportBars rows={inLists} series={series} />
        <ChartDataTable rows={inLists} series={series} group={t('List')} />
      </Chart>
    </div>
  )
}

const Chart = ({ title, className, children }: { title: string; className?: string; children: ReactNode }) => (
  <section aria-label={title} className={className}>
    <h3 className="mb-md font-bold">{title}</h3>
    {children}
  </section>
)
