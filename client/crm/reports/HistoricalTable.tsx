import type { CSSProperties } from 'react'
import '#client/crm/reports/reports.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/reports/copy.ts'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'
import type { HistoricalGroup, HistoricalPart, HistoricalQuery, HistoricalRow } from '#common/crm/reports/historical.ts'

interface HistoricalTableProps {
  query: HistoricalQuery
  rows: readonly HistoricalRow[]
  /** Leads to what a number counts. */
  onOpen: (group: HistoricalGroup & { title: string }) => void
}

/** In which unit people say how long something took, from so many seconds on. */
const units = [
  ['day', 86_400],
  ['hour', 3600],
  ['minute', 0],
] as const
const secondsOf = { day: 86_400, hour: 3600, minute: 60 } as const

/** The numbers of a historical report. Each of those that count something can be opened. */
export function HistoricalTable({ query: { family, months = [] }, rows, onOpen }: HistoricalTableProps) {
  const t = useText()
  const { language } = useLanguage()
  const { count } = useCrmFormatters()
  const { monthYear } = useCalendarPeriods()
  function duration(seconds: number) {
    const [unit] = units.find(([, least]) => seconds >= least)!
    const options = { style: 'unit', unit, unitDisplay: 'long', maximumFractionDigits: 1 } as const
    return count(seconds / secondsOf[unit], options)
  }

  const columns: readonly (readonly [part: HistoricalPart, title: string])[] =
    family === 'FUNNEL'
      ? [
          ['count', t('Came this far')],
          ['lost', t('Lost after that')],
        ]
      : family === 'STAGE_AGING'
        ? [
            ['count', t('Passed through here')],
            ['median', t('Median')],
            ['longest', t('Longest')],
          ]
        : family === 'SERVICE_SLA'
          ? [
              ['response_kept', t('Response in time')],
              ['response_missed', t('Response late')],
              ['response_running', t('Response running')],
              ['resolution_kept', t('Resolved in time')],
              ['resolution_missed', t('Resolved late')],
              ['resolution_running', t('Resolution running')],
            ]
          : family === 'CAMPAIGN'
            ? [
                ['sent', t('Messages sent')],
                ['delivered', t('Messages delivered')],
                ['failed', t('Not delivered')],
                ['unknown', t('Outcome unknown')],
                ['answered', t('Answered')],
                ['opted_out', t('Opted out')],
              ]
            : months.slice(0, -1).map((_, at) => [`${at}`, at ? t('Month {0}', at) : t('New customers')])
  const firsts: { [Family in HistoricalQuery['family']]?: string } = {
    FUNNEL: t('Furthest stage'),
    SERVICE_SLA: t('Queue'),
    CAMPAIGN: t('Campaign'),
    RETENTION: t('First purchase'),
  }
  const nameOf = ({ key, name }: HistoricalRow) =>
    name ?? (family === 'RETENTION' ? monthYear(key) : key ? recordStatusLabel(key, language) : t('None of these'))
  const most = Math.max(1, ...rows.map(({ values: { count = 0, lost = 0 } }) => count + lost))
  const isEmpty = rows.every(({ values }) => Object.values(values).every(value => !value))
  if (isEmpty) return <p className="text-muted">{t('There is nothing to count in this period.')}</p>

  return (
    <Table mobileLayout={family === 'RETENTION' ? 'table' : 'stack'}>
      <TableHeader>
        <TableRow>
          <TableHead>{firsts[family] ?? t('Stage')}</TableHead>
          {columns.map(([part, title]) => (
            <TableHead key={part}>{title}</TableHead>
          ))}
        </TableRow>
      </TableHeader>
      <TableBody>
        {rows.map(row => (
          <TableRow key={row.key}>
            <TableCell>
              <bdi>{nameOf(row)}</bdi>
            </TableCell>
            {columns.map(([part, title]) => {
              const value = row.values[part]
              if (part === 'median' || part === 'longest')
                return <TableCell key={part}>{value === undefined ? '' : duration(value)}</TableCell>
              const share = { '--share': (value ?? 0) / most } as CSSProperties
              return (
                <TableCell key={part}>
                  {!!value && (
                    <button
                      type="button"
                      className="historical-number"
                      data-bar={family === 'FUNNEL' ? part : undefined}
                      style={family === 'FUNNEL' ? share : undefined}
                      aria-label={`${nameOf(row)}, ${title}: ${count(value)}`}
                      onClick={() => onOpen({ key: row.key, part, title: `${nameOf(row)} · ${title}` })}
                    >
                      {count(value)}
                    </button>
                  )}
                </TableCell>
              )
            })}
          </TableRow>
        ))}
      </TableBody>
    </Table>
  )
}
