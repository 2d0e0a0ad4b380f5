import { type ReactNode, useState, useSyncExternalStore } from 'react'
import { useText } from '#client/console/copy.ts'
import { createLongAnswer } from '#client/console/shared/createLongAnswer.ts'
import { RiridaSearch } from '#client/ui/icons/RiridaSearch.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { Table, TableBody, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'

export interface TableTools {
  /** Stand before and after the search. */
  choice?: ReactNode
  tools?: ReactNode
}

interface SearchableTableProps<Row> extends TableTools {
  /** What is searched for: "Search workspaces". */
  searchLabel: string
  /** What to say when nothing is there at all. */
  emptyText: string
  /** One over each column. A column without a name holds tools. */
  columns: readonly string[]
  /** Stays the one that the table has begun with. */
  load: Parameters<typeof createLongAnswer<Row>>[0]
  /** Draws a TableRow. */
  children: (row: Row) => ReactNode
}

/** A long list of the platform: it can be searched, grows at its end, and follows what other operators change. */
export function SearchableTable<Row>(props: SearchableTableProps<Row>) {
  const { searchLabel, emptyText, columns, load, children, choice, tools } = props
  const t = useText()
  const [list] = useState(() => createLongAnswer(load))
  const { text, rows, next, isLoading, error } = useSyncExternalStore(list.subscribe, list.getSnapshot)
  const isUnread = !rows.length && (isLoading || !!error)
  return (
    <section className="flex flex-col gap-md">
      <div className="flex flex-wrap items-center gap-md">
        {choice}
        <RiridaSearchInput
          value={text}
          aria-label={searchLabel}
          placeholder={searchLabel}
          className="w-auto flex-[0_1_320px] max-md:flex-[1_1_100%]"
          onChange={event => list.search(event.target.value)}
        />
        {tools}
      </div>
      {isUnread && <UnreadRecords error={error as Error | null} reload={list.reload} />}
      {!isUnread && !rows.length && (
        <EmptyState icon={RiridaSearch} title={text.trim() ? t('Nothing was found') : emptyText} />
      )}
      {rows.length > 0 && (
        <Table>
          <TableHeader>
            <TableRow>
              {columns.map((column, at) => (
                <TableHead key={at}>{column}</TableHead>
              ))}
            </TableRow>
          </TableHeader>
          <TableBody>{rows.map(children)}</TableBody>
        </Table>
      )}
      {rows.length > 0 && <ErrorNotice error={error} onRetry={list.reload} />}
      {next && (
        <Button variant="outline" className="self-start" busy={isLoading} onClick={list.loadMore}>
          {t('Show more')}
        </Button>
      )}
    </section>
  )
}
