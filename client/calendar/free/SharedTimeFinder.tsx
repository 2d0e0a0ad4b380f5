import { type FormEvent, useState } from 'react'
import { Link } from 'react-router'
import { getPublicAvailabilityPage } from '#client/calendar/booking/shared/data.ts'
import { useText } from '#client/calendar/free/copy.ts'
import { readBookingSlug } from '#client/calendar/free/readBookingSlug.ts'
import { useBusyTimes } from '#client/calendar/free/useBusyTimes.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'
import { BOOKING_DAYS } from '#common/calendar/booking/freeSlots.ts'
import type { BookingSlot } from '#common/calendar/booking/records.ts'
import type { Day } from '#common/core/days.ts'

interface SharedTimeFinderProps {
  now: number
  today: Day
}

type Answer = { slug: string; slots: BookingSlot[] } | { error: unknown }

/** Finds the first time on somebody's booking page at which the person has time, too. */
export function SharedTimeFinder({ now, today }: SharedTimeFinderProps) {
  const t = useText()
  const [typed, setTyped] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  const [answer, setAnswer] = useState<Answer>()
  const slug = readBookingSlug(typed)

  async function find(event: FormEvent) {
    event.preventDefault()
    event.stopPropagation()
    if (!slug || isBusy) return
    setIsBusy(true)
    try {
      const { slots } = await getPublicAvailabilityPage({ slug, __fresh: true })
      setAnswer({ slug, slots })
    } catch (error) {
      setAnswer({ error })
    }
    setIsBusy(false)
  }

  return (
    <Popover>
      <PopoverTrigger>
        <Button variant="link">{t('Find a shared time')}</Button>
      </PopoverTrigger>
      <PopoverContent aria-label={t('Find a shared time')} className="w-[320px]">
        <form className="flex flex-col gap-md p-sm" onSubmit={event => void find(event)}>
          <FormField label={t('Their booking link')}>
            <Input
              dir="ltr"
              maxLength={500}
              autoComplete="off"
              value={typed}
              onChange={event => {
                setTyped(event.target.value)
                setAnswer(undefined)
              }}
            />
          </FormField>
          <Button variant="outline" busy={isBusy} disabled={!slug}>
            {t('Find')}
          </Button>
          <output>
            {answer &&
              ('error' in answer ? localizeUiError(answer.error) : <SharedTime {...{ ...answer, now, today }} />)}
          </output>
        </form>
      </PopoverContent>
    </Popover>
  )
}

interface SharedTimeProps extends SharedTimeFinderProps {
  slug: string
  slots: readonly BookingSlot[]
}

/** Their calendar is read as far as people can book, and only once they ask. */
function SharedTime({ slug, slots, now, today }: SharedTimeProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { busy, isLoading, error } = useBusyTimes(today, BOOKING_DAYS)
  if (error) return localizeUiError(error)
  if (isLoading) return <Spinner />
  const shared = slots.find(({ start_at, end_at }) => {
    const [start, end] = [Date.parse(start_at), Date.parse(end_at)]
    return start >= now && !busy.some(taken => taken.start < end && taken.end > start)
  })
  if (!shared) return t('You have no time in common there.')
  const when = formatDate(shared.start_at, {
    weekday: 'short',
    month: 'short',
    day: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
  })
  return (
    <Button variant="secondary" size="sm" asChild>
      <Link to={createPageUrl('Book', { slug, startAt: shared.start_at })} target="_blank">
        {t('Book {0}', when)}
      </Link>
    </Button>
  )
}
