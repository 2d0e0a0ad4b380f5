/*
 * Opens a calendar that notes how many matches each day has, and hands on the day that is picked.
 * `Days` counts for the month in view, page by page, and starts again when the search, the month
 * or the time zone changes. Runs that were overtaken write no counts.
 */
import { useEffect, useState } from 'react'
import { searchChatMessages } from '#client/chat/data.ts'
import { type ConversationSearch, toFilterSet } from '#client/chat/finding/conversationSearch.ts'
import { useText } from '#client/chat/finding/copy.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { DualCalendar } from '#client/ui/editors/DualCalendar.tsx'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { addDays, type Day, toDayKey } from '#common/core/days.ts'

interface SearchDaysProps {
  channelId: string
  search: ConversationSearch
  /** The only day on which they look. */
  day?: Day
  choose: (day: Day) => void
}

/** Leads to what was written on a day, and says on which days there is something. */
export function SearchDays({ day, choose, ...of }: SearchDaysProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>
        <RiridaIconButton label={t('Search by date')} aria-pressed={!!day}>
          <RiridaPlainCalendar size={18} />
        </RiridaIconButton>
      </PopoverTrigger>
      <PopoverContent aria-label={t('Search by date')}>
        <Days
          {...of}
          day={day}
          choose={next => {
            // The popover is controlled, so picking a day has to close it here.
            setIsOpen(false)
            choose(next)
          }}
        />
      </PopoverContent>
    </Popover>
  )
}

function Days({ channelId, search: { text, filters }, day, choose }: SearchDaysProps) {
  const t = useText()
  const timeZone = useTimeZone()
  // Starts at the chosen day, or at today if there is none.
  const [month, setMonth] = useState(() => day ?? toDayKey(new Date())) // any day of it
  const [counts, setCounts] = useState<Record<Day, number>>({})
  const [hasFailed, setHasFailed] = useState(false)
  const { sender, has } = filters
  // As a string it is compared by its content, so a new but equal `filters` object does not start
  // the count again. Fields that are undefined drop out of it. The start and end of the search are
  // left out, since the calendar should also show matches on other days.
  const wanted = JSON.stringify({ channelId, query: text.trim(), sender, has, timeZone, calendarDays: true })

  useEffect(() => {
    let isLate = false
    // Whichever calendar it is, the month lies within these.
    const range = toFilterSet({ start: addDays(month, -31), end: addDays(month, 31) }, timeZone)
    async function count() {
      // Sums are kept per run, apart from `counts`, so counting a month a second time does not
      // double them.
      const found: Record<Day, number> = {}
      let cursor: string | null | undefined
      do {
        const input = { ...(JSON.parse(wanted) as { channelId: string }), ...range, ...(cursor && { cursor }) }
        const { days = {}, nextCursor } = await searchChatMessages(input)
        // Checked after each answer, so an overtaken run neither writes its counts nor asks for
        // further pages.
        if (isLate) return
        // A day can be spread over two pages: 3 matches on the first and 2 on the second make 5.
        for (const [day, more] of Object.entries(days)) found[day] = (found[day] ?? 0) + more
        // Replaces the sums of the days found so far, so notes appear with each page and not only
        // after the last.
        setCounts(known => ({ ...known, ...found }))
        cursor = nextCursor
      } while (cursor)
      setHasFailed(false)
    }
    // A run that was overtaken raises no alert when it fails.
    count().catch(() => setHasFailed(!isLate))
    return () => void (isLate = true)
  }, [wanted, month, timeZone])

  return (
    <>
      <DualCalendar
        value={day ?? null}
        onSelect={choose}
        onMonthChange={setMonth}
        dayNote={each =>
          counts[each] === 1 ? t('1 match') : counts[each] ? t('{0} matches', counts[each]) : undefined
        }
      />
      {hasFailed && (
        <p role="alert" className="type-caption text-danger">
          {t('Could not load matching days.')}
        </p>
      )}
    </>
  )
}
