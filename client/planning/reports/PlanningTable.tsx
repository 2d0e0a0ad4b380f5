/*
 * Draws rows that are already prepared as a table, with a button that fetches more while some are
 * left. It knows nothing of tasks: the caller gives headers and cells in the same order, and holds
 * the rows itself. Only the busy state of the button lives here.
 */
import { type ReactNode, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import { planningLabelFor } from '#common/planning/planningLabels.ts'

interface PlanningTableProps {
  /**
   * Each text is also the React key of its column, so no two may be alike. Cells are matched to
   * headers by position.
   */
  headers: readonly string[]
  /** Those that have arrived. One without anything in it shows a dash, and on a phone nothing. */
  rows: readonly { key: string; cells: readonly ReactNode[] }[]
  /**
   * Counts all rows, arrived or not. With 50 of 120 there, the button reads 50/120; at 120 it
   * disappears.
   */
  total: number
  loadMore: () => Promise<unknown>
}

/** What lies behind the figures of a report, a page at a time. */
export function PlanningTable({ headers, rows, total, loadMore }: PlanningTableProps) {
  const { language } = useLanguage()
  const [isLoading, setIsLoading] = useState(false)
  const t = useText()
  const say = planningLabelFor(language)
  // Has to stay below the hooks, since a table that starts empty and fills later must call the
  // same ones.
  if (!rows.length) return <p className="report-note">{say('empty')}</p>
  return (
    <div className="report-table">
      <Table mobileLayout={headers.length > 2 ? 'stack' : 'table'}>
        <TableHeader>
          <TableRow>
            {headers.map(header => (
              <TableHead key={header}>{header}</TableHead>
            ))}
          </TableRow>
        </TableHeader>
        <TableBody>
          {rows.map(({ key, cells }) => (
            <TableRow key={key}>
              {headers.map((header, at) => (
                <TableCell key={header}>{cells[at]}</TableCell>
              ))}
            </TableRow>
          ))}
        </TableBody>
      </Table>
      {rows.length < total && (
        <Button
          variant="secondary"
          busy={isLoading}
          onClick={async () => {
            // Set before the wait, so that the button shows as busy for the whole request, and
            // reset after attempt has finished.
            setIsLoading(true)
            await attempt(loadMore, { failed: t('Could not load tasks') })
            setIsLoading(false)
          }}
        >
          {`${say('more')} (${formatNumber(rows.length, language)}/${formatNumber(total, language)})`}
        </Button>
      )}
    </div>
  )
}
