/*
 * Draws the rows of one import that share a state, either the first few or all of them in a list
 * that loads more near its end. It holds no state of its own: what is opened, ticked or shown in
 * full comes in through the props, and each click goes back through a callback.
 */
import { useRecords } from '#client/core/data/useRecords.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/imports/copy.ts'
import { useImportWords } from '#client/crm/imports/useImportWords.ts'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { ImportRowState } from '#common/crm/imports/records.ts'

interface ImportRowsProps {
  import_id: string
  state: ImportRowState
  title: string
  /**
   * Comes from the import and not from the rows loaded here, so it can be higher than the number
   * drawn.
   */
  count: number
  /** They are being accepted, and others at each moment: to find these again and again would slow that down. */
  isMoving: boolean
  /** All of them, and not only the first. */
  isWhole: boolean
  /**
   * Empty if no row is open, which matches no id.
   */
  opened: string
  ticked: readonly string[]
  onOpen: (id: string) => void
  /** Missing where rows can not be accepted together. */
  onTick?: (ids: string[]) => void
  /**
   * Asks for this state alone, which comes back as isWhole.
   */
  onMore: () => void
}

/**
 * Serves as the limit of the query, the cut of the list and the threshold for the button, which
 * have to agree: with 6 rows, 5 are drawn and the button says 6.
 */
const SHOWN = 5

/** The rows of a file with which the same is to be done. */
export function ImportRows(props: ImportRowsProps) {
  const { import_id, state, title, count, isMoving, isWhole, opened, ticked, onOpen, onTick, onMore } = props
  const t = useText()
  const format = useCrmFormatters()
  const { gist } = useImportWords()
  // Decided rows come with the latest change first, all others in the order in which they were
  // created.
  const { records, isLoading, error, loadMore, reload } = useRecords(
    'CrmImportRow',
    isMoving
      ? null
      : {
          query: { import_id, state },
          sort: state === 'DECIDED' ? '-updated_date' : 'created_date',
          limit: isWhole ? 100 : SHOWN,
        },
  )
  const draw = (row: RecordOf<'CrmImportRow'>) => {
    const { id, line, kind } = row
    // In a decided row, a title of null means an erased customer. An empty one, or null in any
    // other state, only means that there is no name.
    const name = row.title || (state === 'DECIDED' && row.title === null ? t('Erased customer') : t('No name'))
    return (
      <div key={id} className="import-row" data-state={state} aria-current={id === opened || undefined}>
        {onTick && (
          <Checkbox
            aria-label={t('Row {0}', line)}
            checked={ticked.includes(id)}
            onCheckedChange={isTicked => onTick(isTicked ? [...ticked, id] : ticked.filter(each => each !== id))}
          />
        )}
        <button type="button" data-kind={kind} onClick={() => onOpen(id)}>
          <span>{format.count(line)}</span>
          <bdi className={row.title ? undefined : 'text-muted'}>{name}</bdi>
          <span className={row.problem && state !== 'DECIDED' ? 'text-danger' : undefined}>{gist(row)}</span>
        </button>
      </div>
    )
  }
  // Loading and errors take the place of the rows only while there are none, so a failed reload
  // does not empty the list.
  return (
    <section aria-label={title}>
      <h2 className={state === 'ERROR' ? 'text-danger' : undefined}>
        {title} <BadgeNumber>{count}</BadgeNumber>
      </h2>
      {!records.length && (isLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : isWhole ? (
        <LongList rows={records} onNearEnd={loadMore}>
          {draw}
        </LongList>
      ) : (
        records.slice(0, SHOWN).map(draw)
      )}
      {!isWhole && !isMoving && count > SHOWN && (
        <Button variant="ghost" size="sm" className="-ms-sm" onClick={onMore}>
          {t('Show all {0}', count)}
        </Button>
      )}
    </section>
  )
}
