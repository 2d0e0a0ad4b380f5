import { type SubmitEvent, useEffect, useMemo, useRef, useState } from 'react'
import { useText } from '#client/calendar/booking/copy.ts'
import { bookPublicAppointment, getPublicAvailabilityPage } from '#client/calendar/booking/shared/data.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { UnheardSending } from '#client/forms/shared/UnheardSending.tsx'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { AllDoneDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { LockedDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { SHOWN_DAYS } from '#common/calendar/booking/freeSlots.ts'
import type { BookedAppointment } from '#common/calendar/booking/functions.ts'
import type { BookingSlot } from '#common/calendar/booking/records.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { isSame } from '#common/core/isSame.ts'
import { formatDate } from '#common/core/text/dates.ts'
import { sayShortly } from '#common/core/text/durations.ts'
import { browserTimeZone, clockIn, plainName, timeZoneName } from '#common/core/text/timeZones.ts'
import { isEmailAddress } from '#common/people/memberEmails.ts'

/** Stands for a page that takes no bookings, is gone, or was never there. */
export function ClosedBookingPage() {
  const t = useText()
  return (
    <AppEmptyState
      illustration={<LockedDrawing />}
      title={t('This booking page is not available.')}
      description={t('Whoever has sent you the link can tell you more.')}
    />
  )
}

interface BookingSheetProps {
  slug: string
  /** The time that is chosen already. */
  startAt: string
}

/** The free times of a booking page, and beside them who wants one. */
export function BookingSheet({ slug, startAt }: BookingSheetProps) {
  const t = useText()
  const { language } = useLanguage()
  const isPhone = usePhoneLayout()
  const { answer, error, reload, refresh } = useAnswer(() => getPublicAvailabilityPage({ slug, __fresh: true }))
  const request = useRequest('APPOINTMENT', slug)
  const [chosen, choose] = useState(() => Date.parse(startAt))
  const [guest, setGuest] = useState({ guestName: '', guestEmail: '', notes: '' })
  const [isChecked, setChecked] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const [appointment, setAppointment] = useState<BookedAppointment>()
  const slot = answer?.slots.find(({ start_at }) => Date.parse(start_at) === chosen)

  // Nobody walks through all the other times first. On a phone they are gone by now.
  const name = useRef<HTMLInputElement>(null)
  const chosenAt = slot?.start_at
  useEffect(() => {
    if (chosenAt) name.current?.focus()
  }, [chosenAt])

  /** There can be hundreds of times: they are not looked through again at each key. */
  const isElsewhere = useMemo(() => {
    if (!answer || answer.page.timezone === browserTimeZone()) return false
    return answer.slots.some(({ start_at }) => clocksApart(answer.page.timezone, start_at))
  }, [answer])

  if (refusalStatus(error) === 404) return <ClosedBookingPage />
  if (!answer)
    return error ? (
      <UnreadRecords error={error as Error} reload={reload} />
    ) : (
      <PageLoader kind="booking" label={t('Loading available times...')} />
    )

  const { title, description, duration_minutes, timezone, workspace_name } = answer.page
  const clock = (at: string) =>
    formatDate(at, language, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23', timeZone: timezone })
  const place = language === 'en' ? plainName(timezone) : timeZoneName(timezone, language)
  /** The same time there and on this device, if its clock shows another. */
  function sayBoth(at: string) {
    const clocks = clocksApart(timezone, at)
    if (!clocks) return
    const own = formatDate(at, language, {
      ...(clocks.there.day !== clocks.here.day && { weekday: 'long' }),
      hour: '2-digit',
      minute: '2-digit',
      hourCycle: 'h23',
      timeZone: browserTimeZone(),
    })
    return t('{0} in {1}, {2} for you', clock(at), place, own)
  }
  if (appointment) {
    const { start_at, timezone: timeZone, guest_url } = appointment
    const guestEmail = guest.guestEmail.trim() // missing after a reload
    return (
      <div className="booking-sheet booking-done">
        <AppEmptyState
          illustration={<AllDoneDrawing />}
          title={t('Your appointment is confirmed')}
          description={
            <>
              <bdi>{workspace_name}</bdi>
              <br />
              <b>
                {formatDate(start_at, language, { dateStyle: 'full', timeZone })} · {clock(start_at)}
              </b>
              <br />
              {sayBoth(start_at) ?? <bdi>{timeZone}</bdi>}
              {guestEmail && (
                <>
                  <br />
                  {t('The link is on its way to {0}.', guestEmail)}
                </>
              )}
            </>
          }
          action={
            guest_url && (
              <Button asChild>
                <a href={guest_url}>{t('Open meeting link')}</a>
              </Button>
            )
          }
        />
      </div>
    )
  }

  async function book(event: SubmitEvent) {
    event.preventDefault()
    setChecked(true)
    if (!slot || !canBook || !isEmailAddress(guest.guestEmail.trim())) return
    setProblem(undefined)
    const { start_at, end_at } = slot
    try {
      const sent = { slug, startAt: start_at, endAt: end_at, ...guest, language }
      const booked = await request.send(bookPublicAppointment, sent, title)
      setAppointment(booked.appointment)
    } catch (error) {
      setProblem(error)
      if (refusalStatus(error) !== 409) return
      choose(NaN)
      refresh()
    }
  }
  const canBook = !!guest.guestName.trim() && !!guest.guestEmail.trim()
  const field = (key: keyof typeof guest) => ({
    value: guest[key],
    onChange: ({ target }: { target: { value: string } }) => setGuest(now => ({ ...now, [key]: target.value })),
  })
  const isBusy = !!request.open || request.isSending
  const trouble = <ErrorNotice error={problem} />
  const unheard = request.open && (
    <UnheardSending
      open={request.open}
      sendAgain={request.sendAgain}
      message={t('Your booking may not have arrived yet.')}
      onArrived={answer => setAppointment((answer as { appointment: BookedAppointment } | undefined)?.appointment)}
    />
  )
  // A phone shows no form without a time, and what may have been booked is no longer among those.
  const hasForm = !isPhone || !!slot
  return (
    <div className="booking-sheet" data-chosen={slot ? '' : undefined}>
      <section className="booking-times">
        <header>
          <p className="flex items-center gap-sm text-muted">
            <WorkspaceMark workspace={{ name: workspace_name }} />
            <bdi>{workspace_name}</bdi>
          </p>
          <h1 className="type-h1">
            <bdi>{title}</bdi>
          </h1>
          {description && (
            <p className="whitespace-pre-line">
              <bdi>{description}</bdi>
            </p>
          )}
          <p className="type-caption text-muted">
            {sayShortly(duration_minutes, language)} · <bdi>{timezone}</bdi>
          </p>
        </header>
        <div className="booking-days">
          <h2 className="type-h3">{t('Choose an available time')}</h2>
          {isPhone && trouble}
          {!hasForm && unheard}
          {isElsewhere && (
            <Notice>{t('All times are those in {0}. Choose one to see when it is for you.', place)}</Notice>
          )}
          {!answer.slots.length && <p className="text-muted">{t('No time is free at the moment.')}</p>}
          <ol>
            {byDay(answer.slots).map(([date, slots]) => (
              <li key={date}>
                <h3>{formatDate(date, language, { weekday: 'long', month: 'short', day: 'numeric' })}</h3>
                <div>
                  {slots.map(({ start_at }) => (
                    <button
                      key={start_at}
                      type="button"
                      className="booking-time"
                      disabled={isBusy}
                      aria-pressed={start_at === slot?.start_at}
                      onClick={() => {
                        choose(Date.parse(start_at))
                        setProblem(undefined)
                      }}
                    >
                      {clock(start_at)}
                    </button>
                  ))}
                </div>
              </li>
            ))}
          </ol>
        </div>
      </section>
      <form noValidate className="booking-guest" onSubmit={event => void book(event)}>
        <div className="booking-when">
          {slot ? (
            <>
              <p>{formatDate(slot.date, language, { dateStyle: 'full' })}</p>
              <b>
                {clock(slot.start_at)} – {clock(slot.end_at)}
              </b>
              <p>{sayBoth(slot.start_at)}</p>
              {isPhone && (
                <Button type="button" variant="link" disabled={isBusy} onClick={() => choose(NaN)}>
                  {t('Change')}
                </Button>
              )}
            </>
          ) : (
            <p>{t('Choose an available time')}</p>
          )}
        </div>
        <fieldset disabled={!slot || isBusy} className="contents">
          <FormField label={t('Your name')}>
            <Input ref={name} required autoComplete="name" maxLength={100} {...field('guestName')} />
          </FormField>
          <FormField
            label={t('Your email')}
            error={
              isChecked && !isEmailAddress(guest.guestEmail.trim()) ? t('Enter a valid email address.') : undefined
            }
          >
            <Input type="email" required autoComplete="email" maxLength={320} {...field('guestEmail')} />
          </FormField>
          <FormField label={t('Optional notes')}>
            <Textarea dir="auto" rows={4} maxLength={5000} {...field('notes')} />
          </FormField>
        </fieldset>
        {hasForm && trouble}
        {request.open ? (
          hasForm && unheard
        ) : (
          <Button busy={request.isSending} disabled={!slot || !canBook}>
            {t('Confirm booking')}
          </Button>
        )}
      </form>
    </div>
  )
}

/** What the clocks of a time zone and those of this device show at an instant, unless that is the same. */
function clocksApart(timeZone: string, at: string) {
  const there = clockIn(timeZone, new Date(at))
  const here = clockIn(browserTimeZone(), new Date(at))
  return isSame(there, here) ? undefined : { there, here }
}

const byDay = (slots: readonly BookingSlot[]) => [...groupBy(slots, ({ date }) => date)].slice(0, SHOWN_DAYS)
