/*
 * Draws a task in a calendar as a link that can be dragged, moved by touch or keys, and renamed in
 * place. The state from useTaskRow says what may be done with the task, and the handlers from
 * Moving tell the calendar about it. Dragging with a pointer goes through the source that
 * taskDragSourceProps makes, and the calendar hears from here when it starts and ends.
 */
import type { DragEvent } from 'react'
import { Link } from 'react-router'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { taskDragSourceProps } from '#client/spaces/shared/hierarchyDrag.ts'
import { RowTitle } from '#client/tasks/rows/RowTitle.tsx'
import { useTaskRow } from '#client/tasks/rows/useTaskRow.ts'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { useText } from '#client/tasks/views/calendar/copy.ts'
import type { Moving } from '#client/ui/calendar/CalendarEntry.ts'
import { RiridaGrip } from '#client/ui/icons/RiridaGrip.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import type { RecordOf } from '#common/core/records.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'

/**
 * This is also the key of its translations in the copy of the calendar, so both have to stay the
 * same, word for word.
 */
const KEYS = 'Press Space to pick up, use the arrow keys to move, and Space to drop. Press Escape to cancel.'

interface CalendarTaskProps extends Moving {
  task: RecordOf<'Task'>
  /**
   * Keeps the task on its day, even for people who may edit it.
   */
  isFixed: boolean
}

/** A task on the day on which it is due. */
export function CalendarTask({ task, isFixed, isHeld, onHold, onTouch, onKeyDown, onBlur }: CalendarTaskProps) {
  const t = useText()
  const { language } = useLanguage()
  const { can, isComplete, statusLabel, openMenu, menuOpeners, isRenaming, endRenaming } = useTaskRow(task)
  // Without this the link still opens the task and its menu, but has no grip, no hint and no moves
  // by touch or keys.
  const canMove = !isFixed && can.canEdit
  const source = taskDragSourceProps(task, canMove)
  // The title is edited outside the link, so that typing neither opens nor moves the task. The
  // hooks stand above this return because React needs the same ones in each render.
  if (isRenaming)
    return (
      <div className="month-task">
        <RowTitle title={task.title} onEnd={endRenaming} />
      </div>
    )
  return (
    <Link
      to={taskAddress(task.id)}
      className={classNames('month-task', isComplete && 'is-complete', isHeld && 'is-held')}
      aria-description={canMove ? t(KEYS) : undefined}
      onPointerEnter={preloadTaskDetail}
      onFocus={preloadTaskDetail}
      onTouchStart={canMove ? event => onTouch(event, openMenu) : undefined}
      onKeyDown={canMove ? onKeyDown : undefined}
      onBlur={onBlur}
      {...menuOpeners}
      {...source}
      onDragStart={(event: DragEvent<HTMLElement>) => {
        // This handler stands after the spread of the source and replaces the one in it, so it has
        // to call that one itself.
        source.onDragStart(event)
        // A prevented start means that the browser drags nothing, and no end would follow to let
        // go of the task.
        if (!event.defaultPrevented) onHold(true)
      }}
      onDragEnd={(event: DragEvent<HTMLElement>) => {
        source.onDragEnd(event)
        // The end comes after a drop and after a cancelled drag alike, so the task does not stay
        // held.
        onHold(false)
      }}
    >
      {canMove && <RiridaGrip size={12} />}
      <span dir="auto" className="ltr:text-left rtl:text-right">
        {task.title || t('Untitled task')}
      </span>
      <small>
        <bdi>#{task.task_number ?? task.id}</bdi> - <bdi>{statusLabel || localizedStatusLabel('open', language)}</bdi>
      </small>
    </Link>
  )
}
