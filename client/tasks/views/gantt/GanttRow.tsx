/*
 * Draws a task as a row of a chart, with its name, status and dates on one side and its time on
 * the other. The dates of the task and the period of the chart decide whether the track has a bar,
 * a button that leads to the task's days, or only words. What clicks do, which statuses there are
 * and how tasks fold comes from useGantt. The arrow keys on the folding button go through
 * moveInTree, which finds other rows by the classes and data attributes that are set here.
 */
import '#client/ui/table/RowTable.css'
import { type CSSProperties, type KeyboardEvent, memo, type MouseEvent } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/views/gantt/copy.ts'
import { useGantt } from '#client/tasks/views/gantt/ganttContext.ts'
import { type GanttDates, ganttTaskDates } from '#client/tasks/views/gantt/ganttDates.ts'
import { ganttBarGeometry } from '#client/tasks/views/gantt/ganttPeriod.ts'
import type { GanttRow as Row } from '#client/tasks/views/gantt/ganttRows.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { describeTaskPriority, taskPriorityLevel } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'
import { isTaskComplete } from '#common/tasks/taskStatusState.ts'

/**
 * Limits how far a row is indented: a depth of 9 looks like 6. The data attribute keeps the 9,
 * since moveInTree counts with it.
 */
const MOST_STEPS = 6

interface GanttRowProps extends Row {
  isFolded: boolean
}

/** A task and the days that it takes. */
export const GanttRow = memo(function GanttRow({ task, depth, hasChildren, isFolded }: GanttRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const chart = useGantt()
  const dates = ganttTaskDates(task)
  const dateText = useDateText(dates)
  // Without a bar the track falls back on the start: a task that has one gets a button to that
  // day, marked as later if it lies after the period, and a task without one gets the text of its
  // dates.
  const bar = ganttBarGeometry(dates, chart.period)
  const name = task.title || t('Untitled task')
  // What the chart resolves goes first, then the option among its statuses, and at last the bare
  // value of the task, so that there is a status to draw in any case.
  const status = chart.resolveTaskStatus?.(task) ??
    findStatusOption(chart.statusOptions, task) ?? { value: task.status }
  // Null leaves the bar neutral, without a tone or a level of priority.
  const priority = task.priority
    ? (chart.resolveTaskPriority?.(task) ?? describeTaskPriority(task.priority, language))
    : null
  // The arrow for folding needs both: a task with children has none while the chart does not show
  // subtasks.
  const isFamily = chart.showsSubtasks && hasChildren
  // The name and the bar share these, so that both open the same task and menu. The bar can
  // therefore stay out of the tab order.
  const opens = {
    'data-tooltip': `${name}\n${dateText}`,
    // A chart without this handler ignores the click.
    onClick: () => chart.onTaskClick?.(task),
    onContextMenu: (event: MouseEvent) => chart.onTaskContextMenu?.(task, event),
  }

  // The bar is placed from the side where reading starts, so it is mirrored in Persian. A left of
  // 25 and a width of 50 leave a quarter of the track free on each side.
  return (
    <li
      className={classNames('gantt-row', isTaskComplete(task, status) && 'is-complete')}
      style={depth ? ({ '--depth': Math.min(depth, MOST_STEPS) } as CSSProperties) : undefined}
      data-gantt-task-id={task.id}
      data-gantt-depth={depth}
      data-gantt-unscheduled={!dates.start}
      data-parent={hasChildren}
      data-complete={isTaskComplete(task, status)}
    >
      <div className="gantt-task">
        {isFamily && (
          <button
            type="button"
            className="row-table-fold"
            aria-expanded={!isFolded}
            aria-label={`${t('Subtasks')} · ${name}`}
            onClick={() => chart.toggle(task.id)}
            onKeyDown={event => moveInTree(event, language === 'fa', !isFolded, () => chart.toggle(task.id))}
          >
            <ChevronRightGlyph />
          </button>
        )}
        <button type="button" className="gantt-name" {...opens}>
          <span dir="auto">{name}</span>
          <small>
            <StatusProgressCircle status={status} size={12} aria-hidden />
            <bdi>{localizedStatusLabel(status, language)}</bdi>
            {/* What is missing, or does not fit together, the track says. */}
            {dates.start && dates.hasStart && <span>{t('Starts {0}', chart.calendar.shortDate(dates.start))}</span>}
            {dates.end && dates.hasEnd && <span>{t('Due {0}', chart.calendar.shortDate(dates.end))}</span>}
          </small>
        </button>
      </div>
      <div className="gantt-track">
        {bar ? (
          <button
            type="button"
            tabIndex={-1} // the name does the same
            className={priority ? 'gantt-bar rd-tone-own' : 'gantt-bar rd-tone-neutral'}
            style={{ insetInlineStart: `${bar.left}%`, width: `${bar.width}%`, ...toneOf(priority) }}
            aria-label={`${name}: ${dateText}`}
            data-priority={priority ? taskPriorityLevel(task) : undefined}
            data-clipped-start={bar.clippedStart}
            data-clipped-end={bar.clippedEnd}
            {...opens}
          >
            <span dir="auto">{name}</span>
          </button>
        ) : dates.start ? (
          <button
            type="button"
            className={classNames('gantt-elsewhere', dates.start > chart.period.end && 'is-later')}
            onClick={() => chart.showDay(dates.start!)}
          >
            {t('Show {0}', chart.calendar.shortDate(dates.start))}
          </button>
        ) : (
          <span className="gantt-undated">{dateText}</span>
        )}
      </div>
    </li>
  )
})

/**
 * Null adds nothing when it is spread into the style of the bar.
 */
const toneOf = (priority: { color: string } | null) => priority && ({ '--tone': priority.color } as CSSProperties)

/**
 * Dates that contradict each other are told first, before either of them is named. After that the
 * flags decide and not the days themselves: with hasEnd alone the text is 'Due {0}', and with
 * neither it is 'No dates yet'.
 */
function useDateText({ start, end, hasStart, hasEnd, invalid }: GanttDates) {
  const t = useText()
  const { formatDate } = useDates()
  if (invalid) return t('Its dates do not fit together')
  if (hasStart && hasEnd) return `${formatDate(start)} – ${formatDate(end)}`
  if (hasStart) return t('Starts {0}', formatDate(start))
  return hasEnd ? t('Due {0}', formatDate(end)) : t('No dates yet')
}

/** The arrow in the direction of reading unfolds a task and goes into it, and the other one leads back. */
function moveInTree(event: KeyboardEvent<HTMLElement>, isRightToLeft: boolean, isOpen: boolean, toggle: () => void) {
  // In Persian the left arrow leads forward.
  const [forward, backward] = isRightToLeft ? ['ArrowLeft', 'ArrowRight'] : ['ArrowRight', 'ArrowLeft']
  if (event.key !== forward && event.key !== backward) return
  // Only the two arrows get this far, so Enter, Space and Tab keep what they do on a button.
  event.preventDefault()
  const isForward = event.key === forward
  // Forward on a folded task unfolds it, and backward on an open one folds it. In the two other
  // cases there is nothing to toggle, and the focus moves instead.
  if (isForward !== isOpen) return toggle()

  const row = event.currentTarget.closest<HTMLElement>('.gantt-row')!
  // The rows are taken in the order of the page, and the search below relies on a task standing
  // before its subtasks.
  const rows = [...row.closest('.gantt')!.querySelectorAll<HTMLElement>('.gantt-row')]
  const at = rows.indexOf(row)
  // From a depth of 2, forward looks for 3 and backward for 1.
  const wanted = Number(row.dataset.ganttDepth) + (isForward ? 1 : -1)
  const isWanted = (other: HTMLElement | undefined) => Number(other?.dataset.ganttDepth) === wanted
  // Forward accepts only the very next row, which is the first subtask if it is one deeper.
  // Backward takes the nearest row above that is one less deep, hence the parent, and skips
  // siblings and their subtasks. At depth 0 it looks for -1, which no row has, and after the last
  // row the depth is NaN, which equals nothing: in both cases the focus stays.
  const target = isForward ? [rows[at + 1]].find(isWanted) : rows.slice(0, at).findLast(isWanted)
  target?.querySelector('button')?.focus() // the arrow that folds, or else the name
}
