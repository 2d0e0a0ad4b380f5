import type { DraggableProvided } from '@hello-pangea/dnd'
import { type CSSProperties, memo, useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/records/list/copy.ts'
import { RecordCard } from '#client/crm/records/list/RecordCard.tsx'
import { useRecordList } from '#client/crm/records/list/recordListContext.ts'
import { type ListSearch, searchInPlace } from '#client/crm/records/list/searchInPlace.ts'
import { StageSums } from '#client/crm/records/list/StageSums.tsx'
import type { RecordPlace } from '#client/crm/records/shared/recordGroups.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { Board } from '#client/ui/table/Board.tsx'
import { BoardColumn } from '#client/ui/table/BoardColumn.tsx'
import { ZoomAwareDraggable } from '#client/ui/viewport/ZoomAwareDragAndDrop.tsx'
import type { RecordOf } from '#common/core/records.ts'

type Deal = RecordOf<'CrmRecord'>

/** As many as a column shows at first, and as its button adds. */
const PAGE = 100

/**
 * The deals of a pipeline in a column for each stage. Those in which deals end are trays, which take what is dropped there and
 * open to cards.
 */
export function DealBoard({ search }: { search: ListSearch }) {
  const { places, move } = useRecordList()
  const [open, setOpen] = useState<readonly string[]>([])
  const isTray = ({ id, isOver }: RecordPlace) => isOver && !open.includes(id)
  const wide = places.filter(place => !isTray(place))
  return (
    <Board<Deal, RecordPlace>
      columns={places}
      isAtEdge={isTray}
      className="deal-board"
      style={{ '--stages': wide.length } as CSSProperties}
      canDrop={() => true}
      place={(deal, { id, stage }) => ({ ...deal, stage_id: id, status: stage!.category })}
      move={move}
    >
      {place => (
        <StageColumn
          key={place.id}
          place={place}
          search={search}
          isTray={isTray(place)}
          onToggle={
            place.isOver
              ? () => setOpen(now => (now.includes(place.id) ? now.filter(id => id !== place.id) : [...now, place.id]))
              : undefined
          }
        />
      )}
    </Board>
  )
}

interface StageColumnProps {
  place: RecordPlace
  search: ListSearch
  isTray: boolean
  onToggle?: () => void
}

const none: readonly Deal[] = []

function StageColumn({ place, search, isTray, onToggle }: StageColumnProps) {
  const t = useText()
  const format = useCrmFormatters()
  const wanted = isTray ? null : { ...searchInPlace(search, place), limit: PAGE }
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords('CrmRecord', wanted)
  const { label, look, count, sums } = place
  return (
    <BoardColumn<Deal>
      column={place}
      cards={isTray ? none : records}
      loadMore={hasMore ? loadMore : undefined}
      heading={gained => (
        <header className="deal-stage">
          <h2>
            <StatusProgressCircle status={look} size={14} aria-hidden />
            <bdi className="truncate">{label}</bdi>
            <span className="deal-count">{format.count(count)}</span>
            {onToggle && (
              <RiridaIconButton
                label={isTray ? t('Show the cards of “{0}”', label) : t('Hide the cards of “{0}”', label)}
                aria-expanded={!isTray}
                onClick={onToggle}
              >
                <ChevronDownGlyph className={isTray ? undefined : 'rotate-180'} />
              </RiridaIconButton>
            )}
          </h2>
          <p>
            <StageSums sums={sums} />
            {gained?.amount && (
              <bdi dir="ltr" className="deal-gain">
                +{format.money(gained.amount, gained.currency === sums[0]?.currency ? '' : gained.currency)}
              </bdi>
            )}
          </p>
        </header>
      )}
      drawCard={(deal, index) => <DealCard key={deal.id} deal={deal} index={index} />}
      drawDragged={(deal, provided) => <CardLook deal={deal} provided={provided} isDragged />}
      nameMore={more => t('Show more ({0})', more)}
    >
      {!records.length && isLoading && count > 0 && <Skeleton className="h-[88px]" />}
      {!records.length && error && <UnreadRecords error={error} reload={reload} />}
    </BoardColumn>
  )
}

const DealCard = memo(function DealCard({ deal, index }: { deal: Deal; index: number }) {
  const { canEdit } = useRecordLevel(deal)
  const { isLocked } = useFieldAccess()
  return (
    <ZoomAwareDraggable draggableId={deal.id} index={index} isDragDisabled={!canEdit || isLocked('stage_id')}>
      {provided => <CardLook deal={deal} provided={provided} />}
    </ZoomAwareDraggable>
  )
})

function CardLook({ deal, provided, isDragged }: { deal: Deal; provided: DraggableProvided; isDragged?: boolean }) {
  const { innerRef, draggableProps, dragHandleProps } = provided
  return (
    <div ref={innerRef} {...draggableProps} className={classNames('board-card', isDragged && 'is-dragged')}>
      <Link
        to={createPageUrl('CRM', { section: 'deals', record: deal.id })}
        {...dragHandleProps}
        // Space picks up a card that can be moved.
        onKeyDown={event => {
          if (event.key !== ' ' || dragHandleProps) return
          event.preventDefault()
          event.currentTarget.click()
        }}
      >
        <RecordCard record={deal} />
      </Link>
    </div>
  )
}
