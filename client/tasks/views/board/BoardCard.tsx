import type { DraggableProvided } from '@hello-pangea/dnd'
import { type ComponentType, memo } from 'react'
import { Link } from 'react-router'
import { useTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useShortDay } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { BlockedBadge } from '#client/tasks/BlockedBadge.tsx'
import { useText } from '#client/tasks/copy.ts'
import { RowTitle } from '#client/tasks/rows/RowTitle.tsx'
import { type TaskRowState, useTaskRow } from '#client/tasks/rows/useTaskRow.ts'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaListTree } from '#client/ui/icons/RiridaListTree.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { ZoomAwareDraggable } from '#client/ui/viewport/ZoomAwareDragAndDrop.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { describeTaskPriority } from '#common/tasks/priorities.ts'
import { taskCommentCount } from '#common/tasks/taskListSorting.ts'

const MOST_FACES = 2

/** Draws what a card says of its task beside the title. It stands in a link, so it holds no controls. */
export type FactsOfCard = ComponentType<{ row: TaskRowState }>

interface BoardCardProps {
  task: RecordOf<'Task'>
  index: number
  Facts?: FactsOfCard
}

/** A task on a board. */
export const BoardCard = memo(function BoardCard({ task, index, Facts }: BoardCardProps) {
  const row = useTaskRow(task)
  return (
    <ZoomAwareDraggable draggableId={task.id} index={index} isDragDisabled={!row.can.canChangeStatus || row.isRenaming}>
      {provided => <CardLook row={row} provided={provided} Facts={Facts} />}
    </ZoomAwareDraggable>
  )
})

/** The card that follows the pointer. */
export const DraggedCard = ({ task, ...look }: Omit<CardLookProps, 'row'> & Pick<BoardCardProps, 'task'>) => (
  <CardLook row={useTaskRow(task)} isDragged {...look} />
)

interface CardLookProps {
  row: TaskRowState
  provided: DraggableProvided
  isDragged?: boolean
  Facts?: FactsOfCard
}

function CardLook({ row, provided, isDragged, Facts = CardFacts }: CardLookProps) {
  const { task, isComplete, isRenaming, endRenaming, openMenu } = row
  const { innerRef, draggableProps, dragHandleProps } = provided
  return (
    <div
      ref={innerRef}
      {...draggableProps}
      className={classNames('board-card', isComplete && 'is-complete', isDragged && 'is-dragged')}
    >
      {isRenaming ? (
        <RowTitle title={task.title} onEnd={endRenaming} />
      ) : (
        <Link
          to={taskAddress(task.id)}
          {...dragHandleProps}
          onPointerEnter={preloadTaskDetail}
          onFocus={preloadTaskDetail}
          onContextMenu={event => {
            event.preventDefault()
            openMenu(event.clientX, event.clientY)
          }}
          // Space picks up a card that can be moved.
          onKeyDown={event => {
            if (event.key !== ' ' || row.can.canChangeStatus) return
            event.preventDefault()
            event.currentTarget.click()
          }}
        >
          <span dir="auto" className="board-title ltr:text-left rtl:text-right">
            {task.title}
          </span>
          <Facts row={row} />
        </Link>
      )}
    </div>
  )
}

function CardFacts({ row: { task, today, isComplete } }: { row: TaskRowState }) {
  const t = useText()
  const { language } = useLanguage()
  const shortDay = useShortDay()
  const { everybody } = useMemberDirectory()
  const priorities = useTaskPriorities(task)
  const people = findProfiles(everybody, task.assignee_emails ?? [])
  const due = task.due_date?.slice(0, 10)
  const priority = task.priority ? describeTaskPriority(task.priority, language, priorities) : null
  return (
    <span className="board-facts">
      {priority && (
        <span data-tooltip={priority.label}>
          <RiridaFlag size={14} color={priority.color} aria-label={priority.label} />
        </span>
      )}
      {due && (
        <span className={classNames('task-due', due < today && !isComplete && 'is-late')}>
          <RiridaPlainCalendar size={13} aria-label={t('Due date')} />
          {shortDay(due, today)}
        </span>
      )}
      <span data-tooltip={t('Comments')}>
        <RiridaPlainChat size={13} aria-label={t('Comments')} />
        {taskCommentCount(task).toLocaleString(language)}
      </span>
      {!!task.subtask_count && (
        <span data-tooltip={t('Subtasks')}>
          <RiridaListTree size={13} aria-label={t('Subtasks')} className="rtl:-scale-x-100" />
          {task.subtask_count.toLocaleString(language)}
        </span>
      )}
      <BlockedBadge task={task} />
      <span className="board-people">
        {people.slice(0, MOST_FACES).map(profile => (
          <PersonAvatar
            key={personName(profile)}
            profile={profile}
            size={20}
            title={personName(profile)}
            aria-label={personName(profile)}
          />
        ))}
        <MoreCount count={people.length - MOST_FACES} />
      </span>
    </span>
  )
}
