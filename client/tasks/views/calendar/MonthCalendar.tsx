import './calendar.css'
import {
  type DragEvent,
  type KeyboardEvent,
  type ReactNode,
  type TouchEvent,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useToday } from '#client/core/text/clock.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { useTaskFieldEdits } from '#client/tasks/actions/useTaskFieldEdits.ts'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import { CalendarTask } from '#client/tasks/views/calendar/CalendarTask.tsx'
import { useText } from '#client/tasks/views/calendar/copy.ts'
import { dragByFinger } from '#client/tasks/views/calendar/dragByFinger.ts'
import { PeriodBar } from '#client/tasks/views/PeriodBar.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { addDays, type Day, daysBetween } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'

type Task = RecordOf<'Task'>

const MOST_TASKS = 3

interface MonthCalendarProps {
  tasks: readonly Task[]
  /** Any day of the month that shows. */
  day: Day
  onDayChange: (day: Day) => void
  /** The tasks are on their way. */
  isLoading?: boolean
  /** Nothing can be moved. */
  readOnly?: boolean
  /** Stands beside the name of the month. */
  children?: ReactNode
}

/** A month with the tasks that are due in it, which people move to other days. It stands in a `TaskTable`. */
export function MonthCalendar({
  tasks: latest,
  day,
  onDayChange,
  isLoading,
  readOnly = false,
  children,
}: MonthCalendarProps) {
  const t = useText()
  const { language } = useLanguage()
  const calendar = useCalendarPeriods()
  const today = useToday()
  const { isPhone, level } = useTaskTable()
  const save = useTaskFieldEdits(level)
  /** What is on its way to another day. */
  const [held, setHeld] = useState<{ task: Task; day: Day | null; isByKey: boolean } | null>(null)
  // What others do meanwhile takes nothing out of anybody's hand.
  const [tasks, setTasks] = useState(latest)
  if (!held && tasks !== latest) setTasks(latest)
  /** The day of which all tasks show. */
  const [opened, open] = useState<Day | null>(today)
  const landed = useRef<string | null>(null)
  useEffect(() => {
    if (!landed.current) return
    // The keyboard goes on where the task stands now.
    const task = `.month-task[data-task-drag-source="${CSS.escape(landed.current)}"]`
    document.querySelector<HTMLElement>(task)?.focus()
    landed.current = null
  }, [tasks])

  const days = useMemo(() => calendar.gridDays(day), [calendar, day])
  const month = calendar.visibleMonth(day)
  const tasksOn = useMemo(() => groupByDay(tasks), [tasks])

  function drop(to: Day | null) {
    setHeld(null)
    if (!held || !to) return
    if (held.isByKey) {
      landed.current = held.task.id
      open(to)
    }
    move(held.task, to)
  }
  function move(task: Task, to: Day) {
    const from = task.due_date!.slice(0, 10)
    if (from === to) return
    // A task of several days keeps its length.
    const start = task.start_date?.slice(0, 10)
    void save(task, { due_date: to, ...(start && { start_date: addDays(start, daysBetween(from, to)) }) })
  }

  /** The same keys as for all that can be dragged. */
  function moveByKey(event: KeyboardEvent, task: Task) {
    const isHeld = held?.task.id === task.id && held.isByKey
    const ahead = language === 'fa' ? -1 : 1
    const steps = { ArrowRight: ahead, ArrowLeft: -ahead, ArrowDown: 7, ArrowUp: -7 }[event.key]
    const from = held?.day ?? task.due_date!.slice(0, 10)
    if (event.key === ' ') {
      if (isHeld) drop(held.day)
      else setHeld({ task, day: from, isByKey: true })
    } else if (isHeld && event.key === 'Escape') setHeld(null)
    else if (isHeld && steps) {
      const to = addDays(from, steps)
      if (days.includes(to)) setHeld({ ...held, day: to })
    } else return
    event.preventDefault()
    event.stopPropagation()
  }

  function dragTask(event: TouchEvent<HTMLElement>, task: Task, openMenu: (x: number, y: number) => void) {
    let day: Day | null = null
    const hold = () => setHeld({ task, day, isByKey: false })
    const letGo = () => setHeld(null)
    dragByFinger(event, {
      hold,
      over(element) {
        const next = element?.closest<HTMLElement>('[data-day]')?.dataset.day ?? null
        if (next === day) return
        day = next
        hold()
      },
      drop() {
        letGo()
        if (day) move(task, day)
      },
      stay(x, y) {
        letGo()
        openMenu(x, y)
      },
      cancel: letGo,
    })
  }

  const draw = (task: Task) => (
    <CalendarTask
      key={task.id}
      task={task}
      isFixed={readOnly}
      isHeld={held?.task.id === task.id}
      onHold={isHeld => setHeld(isHeld ? { task, day: null, isByKey: false } : null)}
      onTouch={(event, openMenu) => dragTask(event, task, openMenu)}
      onKeyDown={event => moveByKey(event, task)}
      onBlur={() => held?.isByKey && setHeld(null)}
    />
  )
  const chosen = opened && days.includes(opened) ? opened : month.start

  return (
    <div className="month">
      <PeriodBar
        title={calendar.monthYear(day)}
        labels={{ earlier: t('Previous month'), later: t('Next month') }}
        onMove={direction => onDayChange(calendar.shiftMonth(day, direction))}
        onToday={() => {
          onDayChange(today)
          open(today)
        }}
      >
        {children}
      </PeriodBar>
      <div className="month-weekdays" aria-hidden>
        {calendar.weekdays.map(name => (
          <span key={name}>{name}</span>
        ))}
      </div>
      <ol className={classNames('month-days', held && 'is-waiting')}>
        {days.map(date => {
          const due = tasksOn.get(date) ?? []
          const isWhole = date === opened || due.length <= MOST_TASKS
          const name = <time dateTime={date}>{calendar.day(date)}</time>
          return (
            <li
              key={date}
              data-day={date}
              aria-label={calendar.longDate(date)}
              className={classNames(
                'month-day',
                (date < month.start || date >= month.end) && 'is-outside',
                date === today && 'is-today',
                date === held?.day && 'is-target',
              )}
              {...(!isPhone &&
                held &&
                !held.isByKey && {
                  onDragOver(event: DragEvent) {
                    event.preventDefault()
                    if (held.day !== date) setHeld({ ...held, day: date })
                  },
                  onDrop(event: DragEvent) {
                    event.preventDefault()
                    drop(date)
                  },
                })}
            >
              {isPhone ? (
                <button type="button" aria-pressed={date === chosen} onClick={() => open(date)}>
                  {name}
                  <span className="month-dots">
                    {due.slice(0, MOST_TASKS).map(({ id }) => (
                      <i key={id} />
                    ))}
                  </span>
                </button>
              ) : (
                <>
                  {name}
                  {(isWhole ? due : due.slice(0, MOST_TASKS)).map(draw)}
                  {due.length > MOST_TASKS && (
                    <button
                      type="button"
                      className="month-more"
                      aria-expanded={isWhole}
                      onClick={() => open(isWhole ? null : date)}
                    >
                      {isWhole ? t('Show less') : t('+{0} more', due.length - MOST_TASKS)}
                    </button>
                  )}
                </>
              )}
            </li>
          )
        })}
      </ol>
      {isPhone && (
        <section aria-label={calendar.longDate(chosen)} className="month-chosen">
          <h2>{calendar.longDate(chosen)}</h2>
          {tasksOn.get(chosen)?.map(draw) ??
            (isLoading ? <Skeleton className="h-row" /> : <p>{t('Nothing is due on this day.')}</p>)}
        </section>
      )}
      <output className="sr-only">{held?.isByKey && held.day && calendar.longDate(held.day)}</output>
    </div>
  )
}

function groupByDay(tasks: readonly Task[]) {
  const days = new Map<Day, Task[]>()
  for (const task of tasks) {
    const day = task.due_date?.slice(0, 10) ?? ''
    const others = days.get(day)
    if (others) others.push(task)
    else days.set(day, [task])
  }
  return days
}
