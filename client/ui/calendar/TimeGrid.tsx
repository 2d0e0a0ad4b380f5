import './hours.css'
import {
  type CSSProperties,
  type KeyboardEvent,
  memo,
  type MouseEvent,
  type PointerEvent,
  type ReactNode,
  type TouchEvent,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import type { CalendarEntry, EntryPart, HoursPart } from '#client/ui/calendar/CalendarEntry.ts'
import { useText } from '#client/ui/calendar/copy.ts'
import { dragByFinger } from '#client/ui/calendar/dragByFinger.ts'
import {
  DAY_MINUTES,
  endOf,
  lengthOf,
  placeAcross,
  type Placed,
  placeInDay,
  SHORTEST,
  type Stretch,
} from '#client/ui/calendar/entryPlaces.ts'
import { followPointer } from '#client/ui/calendar/followPointer.ts'
import { useClock } from '#client/ui/calendar/useClock.ts'
import { useLanding } from '#client/ui/calendar/useLanding.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { addDays, type Day } from '#common/core/days.ts'

/** What people drag goes on in steps of a quarter of an hour, and what they press begins on a half. */
const STEP = 15
const HALF_HOUR = 30
/** Half of what says the hour, in pixels. */
const LABEL = 8

interface TimeGridProps<Entry extends CalendarEntry> {
  entries: readonly Entry[]
  days: readonly Day[]
  /** The day of today and the minutes since its midnight, as long as people look at it. */
  now: { day: Day; minutes: number }
  /** When somebody works on a day, in minutes. Nothing if nobody has said. */
  workOn: (day: Day) => readonly (readonly [from: number, to: number])[] | undefined
  /** The entry of which more shows beside it. */
  openId?: string
  /** The minute that stands at the top to begin with. */
  opensAt: number
  draw: (entry: Entry, part: EntryPart | HoursPart) => ReactNode
  onMove: (entry: Entry, to: Stretch) => void
  /** Somebody wants to add something in a stretch of time. */
  onAdd?: (stretch: Stretch) => void
}

interface Held<Entry> extends Stretch {
  /** Null while somebody draws a new one. */
  entry: Entry | null
  isByKey: boolean
}

const hold = (minutes: number, length: number) => Math.max(0, Math.min(minutes, DAY_MINUTES - Math.min(length, STEP)))
const snap = (minutes: number) => Math.round(minutes / STEP) * STEP

/** Some days with their hours, in which people move entries, make them longer, and draw new ones. */
export function TimeGrid<Entry extends CalendarEntry>({
  entries: latest,
  days,
  now,
  workOn,
  openId,
  opensAt,
  draw,
  onMove,
  onAdd,
}: TimeGridProps<Entry>) {
  const t = useText()
  const { language } = useLanguage()
  const clock = useClock()
  const calendar = useCalendarPeriods()
  const [held, setHeld] = useState<Held<Entry> | null>(null)
  // What others do meanwhile takes nothing out of anybody's hand.
  const [entries, setEntries] = useState(latest)
  if (!held && entries !== latest) setEntries(latest)
  const grid = useRef<HTMLDivElement>(null)
  const land = useLanding(grid, entries)
  const placedOn = useMemo(() => new Map(days.map(day => [day, placeInDay(entries, day)])), [entries, days])
  const across = useMemo(() => placeAcross(entries, days), [entries, days])

  const firstMinute = useRef(opensAt)
  useEffect(() => {
    const { current: element } = grid
    const height = element?.querySelector('[data-day]')?.clientHeight ?? 0
    if (element) element.scrollTop = (height * firstMinute.current) / DAY_MINUTES - LABEL
  }, [])

  // With a pointer people see where it goes.
  const byKey = held?.isByKey ? held : null
  useEffect(() => {
    if (byKey) grid.current?.querySelector('.is-moving')?.scrollIntoView({ block: 'nearest' })
  }, [byKey])

  const say = ({ day, from, length }: Stretch) => `${calendar.longDate(day)} · ${clock(from)} – ${clock(from + length)}`

  /** Which day and minute lie at a point of the window. */
  function placeAt(x: number, y: number) {
    const columns = [...grid.current!.querySelectorAll<HTMLElement>('[data-day]')]
    const boxes = columns.map(column => column.getBoundingClientRect())
    const near = boxes.map(({ left, right }) => Math.max(left - x, x - right, 0))
    const at = near.indexOf(Math.min(...near))
    const { top, height } = boxes[at]!
    return { day: columns[at]!.dataset.day!, minute: ((y - top) / height) * DAY_MINUTES }
  }
  const entryAt = (target: EventTarget) => {
    const id = (target as Element).closest<HTMLElement>('[data-entry]')?.dataset.entry
    return id === undefined ? undefined : entries.find(entry => entry.id === id)
  }

  function drop(to: Held<Entry> | null) {
    setHeld(null)
    if (!to) return
    const { entry, day, from, length } = to
    if (!entry) return onAdd?.({ day, from, length })
    if (day === entry.day && from === entry.from && length === lengthOf(entry)) return
    if (to.isByKey) land(entry.id)
    onMove(entry, { day, from, length })
  }

  /** What becomes of an entry when the pointer goes somewhere: `end` takes its end along, and leaves its beginning. */
  function follow(entry: Entry, x: number, y: number, isEnd: boolean) {
    const start = placeAt(x, y)
    const length = lengthOf(entry)
    const grabbed = start.minute - entry.from
    return (x: number, y: number): Held<Entry> => {
      const { day, minute } = placeAt(x, y)
      if (isEnd) {
        const longer = Math.max(STEP, snap(entry.from + length + minute - start.minute) - entry.from)
        return { entry, day: entry.day, from: entry.from, length: longer, isByKey: false }
      }
      // It may have been taken up on the second of its days.
      const shift = start.day === entry.day ? 0 : DAY_MINUTES
      return {
        entry,
        day: shift ? addDays(day, -1) : day,
        from: hold(snap(minute - grabbed), length),
        length,
        isByKey: false,
      }
    }
  }

  function takeUp(event: PointerEvent<HTMLElement>) {
    const { target, clientX, clientY, pointerType, button } = event
    if (button || pointerType === 'touch') return
    const entry = entryAt(target)
    if (
      entry
        ? !entry.canMove
        : !onAdd || (target as Element).closest('button, a') || !(target as Element).closest('[data-day]')
    )
      return
    let next: Held<Entry> | null = null
    const show = (to: Held<Entry>) => {
      if (next && next.day === to.day && next.from === to.from && next.length === to.length) return
      next = to
      setHeld(to)
    }
    const first = placeAt(clientX, clientY)
    const isEnd = !!(target as Element).closest('[data-edge]')
    const moved = entry && follow(entry, clientX, clientY, isEnd)
    followPointer(event, grid.current!, {
      move(x, y) {
        if (moved) return show(moved(x, y))
        const [one, other] = [first.minute, placeAt(x, y).minute]
        const from = Math.floor(Math.min(one, other) / STEP) * STEP
        const to = Math.min(DAY_MINUTES, Math.ceil(Math.max(one, other) / STEP) * STEP)
        show({ entry: null, day: first.day, from, length: Math.max(STEP, to - from), isByKey: false })
      },
      drop: () => drop(next),
      cancel: () => setHeld(null),
    })
  }

  function takeUpByFinger(event: TouchEvent<HTMLElement>) {
    const entry = entryAt(event.target)
    const finger = event.touches[0]
    if (!entry?.canMove || !finger) return
    const moved = follow(entry, finger.clientX, finger.clientY, false)
    let next: Held<Entry> | null = null
    dragByFinger(event, {
      hold: () => setHeld({ entry, day: entry.day, from: entry.from, length: lengthOf(entry), isByKey: false }),
      over(_, x, y) {
        next = moved(x, y)
        setHeld(next)
      },
      drop: () => drop(next),
      stay: () => setHeld(null),
      cancel: () => setHeld(null),
    })
  }

  /** The same keys as for all that can be dragged. With Shift they make it longer and shorter. */
  function moveByKey(event: KeyboardEvent) {
    const entry = entryAt(event.target)
    if (!entry?.canMove) return
    const isHeld = held?.isByKey && held.entry?.id === entry.id
    const ahead = language === 'fa' ? -1 : 1
    const sideways = { ArrowRight: ahead, ArrowLeft: -ahead }[event.key]
    const upright = { ArrowDown: STEP, ArrowUp: -STEP }[event.key]
    if (event.key === ' ') {
      if (isHeld) drop(held)
      else setHeld({ entry, day: entry.day, from: entry.from, length: lengthOf(entry), isByKey: true })
    } else if (isHeld && event.key === 'Escape') setHeld(null)
    else if (isHeld && sideways) {
      const day = addDays(held.day, sideways)
      if (days.includes(day)) setHeld({ ...held, day })
    } else if (isHeld && upright)
      setHeld(
        event.shiftKey
          ? { ...held, length: Math.min(DAY_MINUTES, Math.max(STEP, held.length + upright)) }
          : { ...held, from: hold(held.from + upright, held.length) },
      )
    else return
    event.preventDefault()
    event.stopPropagation()
  }

  /** A press with a finger, or without a move. */
  function press({ target, clientX, clientY }: MouseEvent) {
    if (!onAdd || held || (target as Element).closest('button, a, [data-entry]')) return
    if (!(target as Element).closest('[data-day]')) return
    const { day, minute } = placeAt(clientX, clientY)
    const from = Math.floor(minute / HALF_HOUR) * HALF_HOUR
    onAdd({ day, from, length: Math.min(60, DAY_MINUTES - from) })
  }

  const heldId = held?.entry?.id
  const isNow = days.includes(now.day)
  // Hundreds of entries stay as they are while one is dragged over them.
  const columns = useMemo(
    () =>
      days.map(day => (
        <section key={day} data-day={day} className="hours-day" aria-label={calendar.longDate(day)}>
          <WorkHours work={workOn(day)} />
          {placedOn.get(day)!.map(placed => (
            <PlacedEntry
              key={placed.entry.id}
              {...placed}
              draw={draw}
              isHeld={placed.entry.id === heldId}
              isOpen={placed.entry.id === openId}
            />
          ))}
          {day === now.day && <i className="hours-now" style={{ '--from': now.minutes / 60 } as CSSProperties} />}
        </section>
      )),
    [days, calendar, workOn, placedOn, draw, heldId, openId, now],
  )
  return (
    <div className="hours" data-days={days.length}>
      {across.length > 0 && (
        <div className="hours-whole">
          <span>{t('All-day')}</span>
          <ul style={{ '--days': days.length } as CSSProperties}>
            {across.map(({ entry, first, last, line }) => (
              <li
                key={entry.id}
                data-entry={entry.id}
                style={{ gridColumn: `${first + 1} / ${last + 2}`, gridRow: line + 1 }}
              >
                {draw(entry, {
                  goesBack: entry.day < days[0]!,
                  goesOn: entry.lastDay > days.at(-1)!,
                  isWhole: true,
                  isLine: true,
                  isOpen: entry.id === openId,
                })}
              </li>
            ))}
          </ul>
        </div>
      )}
      {/* oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions -- the page has a button for the same */}
      <div
        ref={grid}
        className="hours-grid"
        onPointerDown={takeUp}
        onTouchStart={takeUpByFinger}
        onKeyDown={moveByKey}
        onClick={press}
        onBlur={() => held?.isByKey && setHeld(null)}
      >
        <div className="hours-names" aria-hidden>
          {Array.from({ length: 24 }, (_, hour) => (
            <span
              key={hour}
              style={{ '--from': hour } as CSSProperties}
              hidden={isNow && Math.abs(now.minutes - hour * 60) < SHORTEST}
            >
              {clock(hour * 60)}
            </span>
          ))}
          {isNow && <b style={{ '--from': now.minutes / 60 } as CSSProperties}>{clock(now.minutes)}</b>}
        </div>
        {columns}
        {held &&
          // They stay the same elements on their way: to put them into each day anew would cost the browser frames.
          partsOf(held).map(({ day, from, to }, part) => (
            <div
              // oxlint-disable-next-line react/no-array-index-key -- the first part of it, and what lies after midnight
              key={part}
              hidden={!days.includes(day)}
              className="hours-moving"
              style={{ '--days': days.length, '--at': days.indexOf(day) } as CSSProperties}
            >
              <div className="hours-entry is-moving" style={placeStyle({ from, to, lane: 0, lanes: 1, span: 1 })}>
                {held.entry ? (
                  draw({ ...held.entry, ...endOf(held) }, { isHeld: true, isOpen: false, height: heightOf(to - from) })
                ) : (
                  <span className="hours-draft">{`${clock(held.from)} – ${clock(held.from + held.length)}`}</span>
                )}
              </div>
            </div>
          ))}
      </div>
      <output className="sr-only">{held?.isByKey && say(held)}</output>
    </div>
  )
}

/** What lies on each of its days. */
function partsOf(stretch: Stretch) {
  const { day, lastDay, from, to } = endOf(stretch)
  if (day === lastDay) return [{ day, from, to }]
  return [
    { day, from, to: DAY_MINUTES },
    { day: lastDay, from: 0, to },
  ]
}

const heightOf = (minutes: number) => (minutes <= 35 ? 'line' : minutes < 60 ? 'low' : 'high')

const placeStyle = ({ from, to, lane, lanes, span }: Omit<Placed<unknown>, 'entry'>) =>
  ({
    '--from': from / 60,
    '--to': Math.max(to, from + SHORTEST) / 60,
    '--lane': lane,
    '--lanes': lanes,
    '--span': span,
  }) as CSSProperties

interface PlacedEntryProps<Entry> extends Placed<Entry> {
  draw: (entry: Entry, part: HoursPart) => ReactNode
  isHeld: boolean
  isOpen: boolean
}

/** One of perhaps hundreds: it is drawn anew only if it changes, and not while another one is dragged over it. */
const PlacedEntry = memo(function PlacedEntry<Entry extends CalendarEntry>({
  entry,
  draw,
  isHeld,
  isOpen,
  ...place
}: PlacedEntryProps<Entry>) {
  return (
    <div
      data-entry={entry.id}
      className={classNames(
        'hours-entry',
        entry.canMove && 'is-movable',
        isHeld && 'is-held',
        place.span < place.lanes && 'is-slim',
      )}
      style={placeStyle(place)}
    >
      {draw(entry, { isHeld: false, isOpen, height: heightOf(place.to - place.from) })}
      {entry.canMove && <i data-edge aria-hidden />}
    </div>
  )
}) as <Entry extends CalendarEntry>(props: PlacedEntryProps<Entry>) => ReactNode

/** Working hours are paper; the rest of the day has the colour of the desk. */
const WorkHours = ({ work = [[0, DAY_MINUTES]] }: { work?: readonly (readonly [number, number])[] }) =>
  work.map(([from, to]) => (
    <i key={from} className="hours-work" style={{ '--from': from / 60, '--to': to / 60 } as CSSProperties} />
  ))
