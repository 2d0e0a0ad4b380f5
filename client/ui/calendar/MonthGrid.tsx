import './month.css'
import {
  type DragEvent,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  type RefObject,
  type TouchEvent,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useToday } from '#client/core/text/clock.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import type { CalendarEntry, EntryPart, Moving } from '#client/ui/calendar/CalendarEntry.ts'
import { useText } from '#client/ui/calendar/copy.ts'
import { dragByFinger } from '#client/ui/calendar/dragByFinger.ts'
import { isLong, linesOfWeek } from '#client/ui/calendar/entryPlaces.ts'
import { useLanding } from '#client/ui/calendar/useLanding.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { addDays, type Day, daysBetween } from '#common/core/days.ts'
import { formatDate } from '#common/core/text/dates.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** So many show on a day, unless the month fills its room. */
const USUAL_LINES = 3
const MOST_DOTS = 3

interface MonthGridProps<Entry extends CalendarEntry> {
  entries: readonly Entry[]
  /** Any day of the month that shows. */
  day: Day
  /** Without it, it is that of the device. */
  today?: Day
  /** The entry of which more shows beside it. */
  openId?: string
  /** The day of which all entries show. */
  opened: Day | null
  onOpen: (day: Day | null) => void
  draw: (entry: Entry, moving: Moving, part: EntryPart) => ReactNode
  /** Moves an entry by so many days. */
  onMove: (entry: Entry, days: number) => void
  /** Somebody wants to see more of this day. */
  onShowDay?: (day: Day) => void
  /** Somebody wants to add something on this day. */
  onAdd?: (day: Day, element: HTMLElement) => void
  /** It takes all the height there is, and shows as many entries as have room. */
  isFilling?: boolean
  /** Nobody works on these. */
  isOff?: (day: Day) => boolean
  /** What stands below a phone's month if the chosen day is empty. */
  emptyDay: ReactNode
}

/** The weeks of a month with what stands on their days, which people move to other days. */
export function MonthGrid<Entry extends CalendarEntry>({
  entries: latest,
  day,
  today: given,
  openId,
  opened,
  onOpen: open,
  draw: drawEntry,
  onMove,
  onShowDay,
  onAdd,
  isFilling = false,
  isOff,
  emptyDay,
}: MonthGridProps<Entry>) {
  const t = useText()
  const { language } = useLanguage()
  const calendar = useCalendarPeriods()
  const here = useToday()
  const today = given ?? here
  const isPhone = usePhoneLayout()
  /** What is on its way to another day, and on which of its own days it was taken up. */
  const [held, setHeld] = useState<{ entry: Entry; from: Day; day: Day | null; isByKey: boolean } | null>(null)
  // What others do meanwhile takes nothing out of anybody's hand.
  const [entries, setEntries] = useState(latest)
  if (!held && entries !== latest) setEntries(latest)
  const grid = useRef<HTMLOListElement>(null)
  const land = useLanding(grid, entries)

  const days = useMemo(() => calendar.gridDays(day), [calendar, day])
  const month = calendar.visibleMonth(day)
  const linesOn = useMemo(() => {
    const weeks = Array.from({ length: days.length / 7 }, (_, week) => days.slice(week * 7, week * 7 + 7))
    return new Map(weeks.flatMap(week => [...linesOfWeek(entries, week)]))
  }, [entries, days])
  const room = useLineRoom(grid, isFilling && !isPhone, days.length / 7)

  function drop(to: Day | null) {
    setHeld(null)
    if (!held || !to || to === held.from) return
    if (held.isByKey) {
      land(held.entry.id)
      open(to)
    }
    onMove(held.entry, daysBetween(held.from, to))
  }

  /** The same keys as for all that can be dragged. */
  function moveByKey(event: KeyboardEvent, entry: Entry, date: Day) {
    const isHeld = held?.entry.id === entry.id && held.isByKey
    const ahead = language === 'fa' ? -1 : 1
    const steps = { ArrowRight: ahead, ArrowLeft: -ahead, ArrowDown: 7, ArrowUp: -7 }[event.key]
    if (event.key === ' ') {
      if (isHeld) drop(held.day)
      else setHeld({ entry, from: date, day: date, isByKey: true })
    } else if (isHeld && event.key === 'Escape') setHeld(null)
    else if (isHeld && steps) {
      const to = addDays(held.day ?? date, steps)
      if (days.includes(to)) setHeld({ ...held, day: to })
    } else return
    event.preventDefault()
    event.stopPropagation()
  }

  function moveByFinger(
    event: TouchEvent<HTMLElement>,
    entry: Entry,
    from: Day,
    openMenu?: (x: number, y: number) => void,
  ) {
    let day: Day | null = null
    const hold = () => setHeld({ entry, from, day, isByKey: false })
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
        if (day && day !== from) onMove(entry, daysBetween(from, day))
      },
      stay(x, y) {
        letGo()
        openMenu?.(x, y)
      },
      cancel: letGo,
    })
  }

  const draw = (entry: Entry, date: Day, isLine: boolean) =>
    drawEntry(
      entry,
      {
        isHeld: held?.entry.id === entry.id,
        onHold: isHeld => setHeld(isHeld ? { entry, from: date, day: null, isByKey: false } : null),
        onTouch: (event, openMenu) => moveByFinger(event, entry, date, openMenu),
        onKeyDown: event => moveByKey(event, entry, date),
        onBlur: () => held?.isByKey && setHeld(null),
      },
      {
        goesBack: isLine && entry.day < date,
        goesOn: isLine && entry.lastDay > date,
        isWhole: isLong(entry),
        isOpen: entry.id === openId,
        isLine,
      },
    )
  const chosen =
    opened && days.includes(opened) ? opened : today >= month.start && today < month.end ? today : month.start
  const onChosen = (linesOn.get(chosen) ?? []).filter(entry => entry !== null)

  return (
    <div className={classNames('month', isFilling && 'is-filling')}>
      <div className="month-weekdays" aria-hidden>
        {days.slice(0, 7).map(date => (
          <span key={date}>
            {isPhone
              ? formatDate(date, language, { weekday: 'narrow', calendar: calendar.calendar })
              : calendar.weekday(date)}
          </span>
        ))}
      </div>
      <ol ref={grid} className={classNames('month-days', held && 'is-waiting')}>
        {days.map((date, at) => {
          const lines = linesOn.get(date) ?? []
          const isWhole = date === opened || lines.length <= room
          const shown = isWhole ? lines : lines.slice(0, room)
          const hidden = lines.slice(room).filter(Boolean).length
          const isFirst = date === month.start || date === month.end
          const name = (
            <time dateTime={date}>
              {isFirst && date !== month.start ? calendar.shortDate(date) : calendar.day(date)}
            </time>
          )
          return (
            // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-noninteractive-element-interactions -- the page has a button for the same
            <li
              key={date}
              data-day={date}
              aria-label={calendar.longDate(date)}
              className={classNames(
                'month-day',
                (date < month.start || date >= month.end) && 'is-outside',
                isOff?.(date) && 'is-off',
                date === today && 'is-today',
                date === held?.day && 'is-target',
              )}
              onClick={onAdd && !isPhone ? event => isEmptyPlace(event) && onAdd(date, event.currentTarget) : undefined}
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
                    {lines
                      .flatMap(entry => entry ?? [])
                      .slice(0, MOST_DOTS)
                      .map(({ id, tone }) => (
                        <i key={id} data-tone={tone} />
                      ))}
                  </span>
                </button>
              ) : (
                <>
                  <div className="month-date">
                    {onShowDay ? (
                      <button type="button" onClick={() => onShowDay(date)}>
                        {name}
                      </button>
                    ) : (
                      name
                    )}
                    {hidden > 0 && (
                      <button
                        type="button"
                        className="month-more"
                        aria-label={isWhole ? undefined : t('+{0} more', hidden)}
                        aria-expanded={isWhole}
                        onClick={() => open(isWhole ? null : date)}
                      >
                        {isWhole ? t('Show less') : <bdi dir="ltr">+{formatNumber(hidden, language)}</bdi>}
                      </button>
                    )}
                    {calendar.calendar === 'persian' && (
                      <small className={classNames(at % 7 !== 0 && !isFirst && 'is-quiet')}>
                        {formatDate(date, language, { day: 'numeric', month: 'short', calendar: 'gregory' })}
                      </small>
                    )}
                  </div>
                  <ul>
                    {shown.map((entry, line) =>
                      entry ? (
                        <li key={entry.id} data-entry={entry.id}>
                          {draw(entry, date, true)}
                        </li>
                      ) : (
                        // oxlint-disable-next-line react/no-array-index-key -- a line without an entry is nothing but its place
                        <li key={line} className="month-gap" aria-hidden />
                      ),
                    )}
                  </ul>
                </>
              )}
            </li>
          )
        })}
      </ol>
      {isPhone && (
        <section aria-label={calendar.longDate(chosen)} className="month-chosen">
          <h2>{chosen === today ? t('Today') : calendar.longDate(chosen)}</h2>
          {onChosen.length ? onChosen.map(entry => draw(entry, chosen, false)) : emptyDay}
        </section>
      )}
      <output className="sr-only">{held?.isByKey && held.day && calendar.longDate(held.day)}</output>
    </div>
  )
}

const isEmptyPlace = ({ target }: MouseEvent) => !(target as Element).closest('a, button, [role="button"]')

/** How high the head of a day and one line are, in pixels, at the usual size of text. */
const [HEAD, LINE] = [34, 22]

/** How many lines have room on a day. */
function useLineRoom(grid: RefObject<HTMLElement | null>, isFilling: boolean, weeks: number) {
  const [room, setRoom] = useState(USUAL_LINES)
  useEffect(() => {
    const { current: element } = grid
    if (!isFilling || !element) return
    const watch = new ResizeObserver(() => {
      const scale = Number(getComputedStyle(element).getPropertyValue('--rd-scale-factor')) || 1
      setRoom(Math.max(1, Math.floor((element.clientHeight / weeks / scale - HEAD) / LINE)))
    })
    watch.observe(element)
    return () => watch.disconnect()
  }, [grid, isFilling, weeks])
  return isFilling ? room : USUAL_LINES
}
