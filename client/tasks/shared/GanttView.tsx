import '#client/tasks/rows/rows.css'
import '#client/tasks/views/gantt/gantt.css'
import { type CSSProperties, useCallback, useMemo, useState } from 'react'
import { useToday } from '#client/core/text/clock.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { useText } from '#client/tasks/views/gantt/copy.ts'
import { GanttContext, type GanttHandlers } from '#client/tasks/views/gantt/ganttContext.ts'
import { GanttHead } from '#client/tasks/views/gantt/GanttHead.tsx'
import {
  ganttPeriod,
  ganttRangeTicks,
  type GanttScale,
  ganttShiftPeriod,
  periodLength,
} from '#client/tasks/views/gantt/ganttPeriod.ts'
import { GanttRow } from '#client/tasks/views/gantt/GanttRow.tsx'
import { buildGanttRows, type GanttRow as Row } from '#client/tasks/views/gantt/ganttRows.ts'
import { RiridaListTree } from '#client/ui/icons/RiridaListTree.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface GanttViewProps extends GanttHandlers {
  /** In their order, subtasks among them. */
  tasks: readonly RecordOf<'Task'>[]
  showSubtasks?: boolean
  onShowSubtasksChange?: (showsSubtasks: boolean) => void
  /** Is called when the last rows come near. */
  onNearEnd?: () => void
}

/** Tasks as bars over the days of a week, a month or a quarter. It changes none of them. */
export function GanttView({
  tasks,
  showSubtasks = false,
  onShowSubtasksChange,
  onNearEnd,
  ...handlers
}: GanttViewProps) {
  const t = useText()
  const calendar = useCalendarPeriods()
  const today = useToday()
  const [scale, setScale] = useState<GanttScale>('month')
  const [day, showDay] = useState(today)
  const [folded, setFolded] = useState<ReadonlySet<string>>(new Set())
  const period = useMemo(() => ganttPeriod(day, scale, calendar), [day, scale, calendar])
  const rows = useMemo(() => buildGanttRows(tasks, showSubtasks, folded), [tasks, showSubtasks, folded])
  const drawRow = useCallback(
    (row: Row) => <GanttRow key={row.task.id} {...row} isFolded={folded.has(row.task.id)} />,
    [folded],
  )

  const { statusOptions, resolveTaskStatus, resolveTaskPriority, onTaskClick, onTaskContextMenu } = handlers
  const chart = useMemo(
    () => ({
      statusOptions,
      resolveTaskStatus,
      resolveTaskPriority,
      onTaskClick,
      onTaskContextMenu,
      calendar,
      period,
      showsSubtasks: showSubtasks,
      showDay,
      toggle: (id: string) =>
        setFolded(folded => {
          const others = new Set(folded)
          if (!others.delete(id)) others.add(id)
          return others
        }),
    }),
    [
      statusOptions,
      resolveTaskStatus,
      resolveTaskPriority,
      onTaskClick,
      onTaskContextMenu,
      calendar,
      period,
      showSubtasks,
    ],
  )
  const length = periodLength(period)
  const daysGone = periodLength({ start: period.start, end: today }) - 0.5 // the middle of today
  const look = {
    '--days': length,
    '--step': scale === 'quarter' ? ganttRangeTicks(period).step : 1,
    '--today': `${(daysGone / length) * 100}%`, // outside of the tracks if the period is another
  } as CSSProperties
  return (
    <GanttContext value={chart}>
      <div className={`gantt gantt--${scale}`} style={look}>
        <GanttHead
          calendar={calendar}
          scale={scale}
          period={period}
          today={today}
          onScaleChange={next => {
            if (today >= period.start && today <= period.end) showDay(today)
            setScale(next)
          }}
          onMove={direction => showDay(ganttShiftPeriod(day, scale, direction, calendar))}
          onToday={() => showDay(today)}
        >
          {onShowSubtasksChange && (
            <Chip isSwitch aria-pressed={showSubtasks} onClick={() => onShowSubtasksChange(!showSubtasks)}>
              <RiridaListTree size={14} className="rtl:-scale-x-100" />
              <span>{t('Subtasks')}</span>
            </Chip>
          )}
        </GanttHead>
        {rows.length ? (
          <LongList as="ul" rows={rows} rowHeight="var(--gantt-row-h)" onNearEnd={onNearEnd}>
            {drawRow}
          </LongList>
        ) : (
          <AppEmptyState title={t('There is no task yet.')} />
        )}
      </div>
    </GanttContext>
  )
}
