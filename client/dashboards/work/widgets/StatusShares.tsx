import type { CSSProperties } from 'react'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'
import { FigureLink } from '#client/dashboards/work/widgets/FigureLink.tsx'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'

interface StatusSharesProps {
  set: 'statusRows' | 'reviewBlockedRows'
  limit: number
}

/** One line for all tasks, with as much of it in each colour as there are tasks. */
export function StatusShares({ set, limit }: StatusSharesProps) {
  const { rows, reportOn } = useFigures()
  const { statuses } = useTaskPlaces()
  const shown = rows[set].slice(0, limit)
  return (
    <>
      <div className="dash-whole" aria-hidden>
        {rows[set].map(
          ({ key, value, color }) =>
            value > 0 && <i key={key} style={{ '--bar': color, flexGrow: value } as CSSProperties} />,
        )}
      </div>
      <div className="dash-figures dash-figures--4">
        {shown.map(row => (
          <FigureLink
            key={row.key}
            to={reportOn(set, row)}
            label={row.name}
            value={row.value}
            mark={
              <StatusProgressCircle
                status={findStatusOption(statuses, { status: row.statuses[0] ?? row.key })}
                size={12}
                aria-hidden
              />
            }
          />
        ))}
      </div>
    </>
  )
}
