import { useEffect } from 'react'
import { preloadRecords } from '#client/core/data/preloadRecords.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/records/list/copy.ts'
import { useRecordList } from '#client/crm/records/list/recordListContext.ts'
import { RecordRow } from '#client/crm/records/list/RecordRow.tsx'
import { RecordTile } from '#client/crm/records/list/RecordTile.tsx'
import { type ListSearch, searchInPlace } from '#client/crm/records/list/searchInPlace.ts'
import { StageSums } from '#client/crm/records/list/StageSums.tsx'
import type { RecordPlace } from '#client/crm/records/shared/recordGroups.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import { RowGroup } from '#client/ui/table/RowGroup.tsx'
import { RowHead } from '#client/ui/table/RowHead.tsx'
import { RowTable } from '#client/ui/table/RowTable.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { type CrmField, fieldTitle, type FieldType, isSorted } from '#common/crm/records/fields.ts'
import type { RecordSort } from '#common/crm/records/list/recordFilters.ts'

const FIRST_PAGE = 50

const drawRow = (record: RecordOf<'CrmRecord'>) => <RecordRow key={record.id} record={record} />

interface CaseTableProps {
  search: ListSearch
  /** How many there are in all. */
  count: number
  /** Cards instead of rows. */
  hasCards?: boolean
  sort: RecordSort
  onSort: (sort: RecordSort) => void
  /** Those that have a column. */
  fields: readonly CrmField[]
  folded: Record<string, boolean>
  onFold: (folded: Record<string, boolean>) => void
}

/** Pressing the name of a column sorts by it, the largest and newest first, and pressing it again turns that round. */
const nextSort = (sort: RecordSort, field: RecordSort['field']): RecordSort => {
  const isTurned = field === sort.field ? sort.direction === 'desc' : !['amount', 'updatedAt'].includes(field)
  return { field, direction: isTurned ? 'asc' : 'desc' }
}

const tracks: { [Type in FieldType]?: string } = {
  customer: 'minmax(0, 2.2fr)',
  money: 'minmax(100px, 1.2fr)',
  day: 'minmax(88px, 1.1fr)',
  person: 'minmax(0, 1.6fr)',
  instant: 'minmax(84px, 0.9fr)',
}
const usualTrack = 'minmax(84px, 1.2fr)'

/** The records of a kind below each other, with a heading for each stage or status. */
export function CaseTable(props: CaseTableProps) {
  const { search, count, hasCards, sort, onSort, fields, folded, onFold } = props
  const t = useText()
  const { language } = useLanguage()
  const format = useCrmFormatters()
  const { columns, places, isPhone, isFlat, hasNames } = useRecordList()
  const fieldIn = (name: string) => fields.find(({ column }) => column === name)
  const widths = columns.map(column =>
    column === 'owner' && !hasNames ? '48px' : (tracks[fieldIn(column)!.type] ?? usualTrack),
  )
  const shown = places.filter(place => place.count > 0)
  return (
    <section aria-label={t('Case table')}>
      <RowTable tracks={['minmax(0, 4.2fr)', ...widths].join(' ')}>
        {!hasCards && !isPhone && (
          <RowHead
            columns={['title', ...columns]}
            nameOf={column => fieldTitle(fieldIn(column)!, language)}
            canSort={column => isSorted(fieldIn(column)!)}
            sort={sort}
            onSort={column => onSort(nextSort(sort, column))}
          />
        )}
        {isFlat ? (
          <GroupRows search={search} count={count} hasCards={hasCards} />
        ) : (
          shown.map(place => {
            const isFolded = folded[place.id] ?? place.isOver
            const sums = place.sums.length > 0 && (
              <span className="record-sums">
                <StageSums sums={place.sums} />
              </span>
            )
            return (
              <RowGroup
                key={place.id}
                label={place.label}
                title={<StatusPill status={place.look} label={place.label} />}
                count={
                  <>
                    {format.count(place.count)}
                    {!isPhone && sums}
                  </>
                }
                isFolded={isFolded}
                onFold={() => onFold({ ...folded, [place.id]: !isFolded })}
              >
                {isPhone && sums}
                {!isFolded && <GroupRows search={search} place={place} count={place.count} hasCards={hasCards} />}
              </RowGroup>
            )
          })
        )}
      </RowTable>
    </section>
  )
}

/** A workspace with many pipelines would ask for more than there is room for. */
const FIRST_GROUPS = 6

/** Reads the first rows while the server still counts how many there are. */
export function ComingRows({ search, folded }: Pick<CaseTableProps, 'search' | 'folded'>) {
  const { places, isFlat } = useRecordList()
  useEffect(() => {
    const open = places.filter(place => !(folded[place.id] ?? place.isOver)).slice(0, FIRST_GROUPS)
    const wanted = isFlat ? [search] : open.map(place => searchInPlace(search, place))
    const stops = wanted.map(each => preloadRecords('CrmRecord', { ...each, limit: FIRST_PAGE }))
    return () => {
      for (const stop of stops) stop()
    }
  }, [search, folded, places, isFlat])
  return <WaitingRows className="h-row px-xl" />
}

interface GroupRowsProps extends Pick<CaseTableProps, 'search' | 'count' | 'hasCards'> {
  place?: RecordPlace
}

function GroupRows({ search, place, count, hasCards }: GroupRowsProps) {
  const t = useText()
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords('CrmRecord', {
    ...(place ? searchInPlace(search, place) : search),
    limit: FIRST_PAGE,
  })
  const { noteRows } = useRecordList()
  useEffect(() => noteRows(place?.id ?? '', hasCards ? [] : records), [noteRows, place?.id, hasCards, records])
  if (!records.length && error) return <UnreadRecords error={error} reload={reload} />
  if (!records.length && isLoading)
    // What follows stays where it is.
    return <div data-page-pending style={{ height: `calc(${Math.min(count, FIRST_PAGE)} * var(--table-row-h))` }} />
  if (hasCards)
    return (
      <div className="record-tiles">
        {records.map(record => (
          <RecordTile key={record.id} record={record} />
        ))}
        {hasMore && (
          <Button variant="ghost" onClick={loadMore}>
            {t('Show more ({0})', Math.max(count - records.length, 1))}
          </Button>
        )}
      </div>
    )
  return (
    <LongList as="ul" rows={records} rowHeight="var(--table-row-h)" onNearEnd={hasMore ? loadMore : undefined}>
      {drawRow}
    </LongList>
  )
}
