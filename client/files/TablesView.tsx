import { useState } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { DocumentTable } from '#client/files/loadDocumentPreview.ts'
import { useText } from '#client/files/shared/lateCopy.ts'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'

/** More than anybody looks through here, and no browser draws all of a large table at once. */
const MOST_ROWS = 500

/** The sheets of a workbook, one at a time. */
export function TablesView({ tables }: { tables: readonly DocumentTable[] }) {
  const t = useText()
  const [shown, setShown] = useState(tables[0]?.name ?? '')
  const table = tables.find(({ name }) => name === shown)
  return (
    <div className="media-viewer-tables">
      <Tabs value={shown} onValueChange={setShown}>
        {tables.length > 1 && (
          <TabList aria-label={t('Sheets')}>
            {tables.map(({ name }) => (
              <Tab key={name} value={name}>
                <bdi>{name}</bdi>
              </Tab>
            ))}
          </TabList>
        )}
        {table && (
          <TabPanel value={shown}>
            <TableView {...table} />
          </TabPanel>
        )}
      </Tabs>
    </div>
  )
}

/** A time alone is stored as one of the day before all others. */
function partsOf(moment: Date): Intl.DateTimeFormatOptions {
  const isTime = moment.getTime() < Date.UTC(1900, 0, 1)
  const hasTime = moment.getTime() % 86_400_000 !== 0
  return { ...(!isTime && { dateStyle: 'medium' }), ...((isTime || hasTime) && { timeStyle: 'short' }) }
}

function TableView({ rows }: DocumentTable) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const say = (cell: DocumentTable['rows'][number][number]) => {
    if (cell instanceof Date) return formatDate(cell, { ...partsOf(cell), timeZone: 'UTC' })
    // A year or an order number has no thousands.
    if (typeof cell === 'number') return formatNumber(cell, language, { maximumFractionDigits: 10, useGrouping: false })
    return cell === null ? '' : typeof cell === 'boolean' ? String(cell).toUpperCase() : cell
  }
  return (
    <>
      <table>
        <tbody>
          {rows.slice(0, MOST_ROWS).map((cells, row) => (
            <tr key={row}>
              {cells.map((cell, column) => (
                <td key={column} dir="auto" data-number={typeof cell === 'number' || undefined}>
                  {say(cell)}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
      {rows.length > MOST_ROWS && <output>{t('Showing the first {0} rows.', MOST_ROWS)}</output>}
    </>
  )
}
