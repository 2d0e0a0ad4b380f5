/*
 * Draws the days of a week as bars for each series, with the totals above them. Days come from
 * trendRows, and each bar with a number links to the report of that day and series. Colours and
 * names are looked up by series, which is also the field of the day that holds the count.
 */
import type { CSSProperties } from 'react'
import { Link } from 'react-router'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'

type Series = 'created' | 'completed' | 'updated'

/**
 * A new series needs its colour here and its word in names below, as well as a field of that name
 * in the rows.
 */
const colors: Record<Series, string> = {
  created: 'var(--chart-plain)',
  completed: 'var(--chart-done)',
  updated: 'var(--chart-second)',
}

/** What has happened on each day of a week, two things beside each other. */
export function Pulse({ series }: { series: readonly Series[] }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { rows, reportOn } = useFigures()
  const days = rows.trendRows
  const names = { created: t('Created'), completed: t('Completed'), updated: t('Changed') }
  // One scale for all days and series, so that bars can be held against each other. At least 1,
  // since a week without any work would otherwise divide by zero.
  const largest = Math.max(1, ...days.flatMap(day => series.map(key => day[key])))
  return (
    <div className="dash-pulse">
      <dl>
        {series.toReversed().map(key => (
          <div key={key} style={{ '--bar': colors[key] } as CSSProperties}>
            <dt>{names[key]}</dt>
            <dd>
              <BadgeNumber>{days.reduce((sum, day) => sum + day[key], 0)}</BadgeNumber>
            </dd>
          </div>
        ))}
      </dl>
      <ol className="dash-days">
        {days.map(day => (
          <li key={day.key}>
            <span>
              {series.map(key => {
                // With a largest count of 8, a day with 4 gets a bar of 50%.
                const look = { '--share': `${(day[key] / largest) * 100}%`, '--bar': colors[key] } as CSSProperties
                // A day without anything keeps an empty bar, so that its neighbour stays in place,
                // but has no link, as there is nothing to report on.
                if (!day[key]) return <i key={key} style={look} />
                const count = `${names[key]} · ${formatNumber(day[key], language)}`
                const date = formatDate(day.key, { weekday: 'short', day: 'numeric', month: 'short' })
                return (
                  <Link
                    key={key}
                    to={reportOn('trendRows', day, key)}
                    aria-label={`${date} · ${count}`}
                    data-tooltip={`${date} · ${count}`}
                    style={look}
                  />
                )
              })}
            </span>
            <small>{day.day}</small>
          </li>
        ))}
      </ol>
    </div>
  )
}
