/*
 * Turns the events that useCrmActivity yields for a subject into a list with headings for the
 * days. Each event goes to ActivityEvent, which asks viewOf how it reads and draws either the
 * view's own Whole or the common row. The headings rely on events of the same day standing next to
 * each other. Older events are fetched by a button for as long as hasMore holds.
 */
import '#client/chat/shared/stream/Stream.css'
import '#client/crm/records/shared/CrmTimeline.css'
import { createElement, Fragment } from 'react'
import { Link } from 'react-router'
import { useDays } from '#client/chat/shared/stream/useDays.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { viewOf } from '#client/crm/records/shared/activityViews.ts'
import { useText } from '#client/crm/records/shared/copy.ts'
import { type ActivitySubject, useCrmActivity } from '#client/crm/records/shared/useCrmActivity.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { sayWords } from '#common/core/text/words.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

/** What has become of a record, or of a customer with all that the person may read of it, under the days on which it was. */
export function CrmTimeline(subject: ActivitySubject) {
  const t = useText()
  const { dayOf, dayName } = useDays()
  const { events, hasMore, isLoading, error, loadMore, reload } = useCrmActivity(subject)
  return (
    <section className="crm-timeline" aria-label={t('Customer activity')}>
      <ErrorNotice error={error} onRetry={reload} />
      {!events.length &&
        !error &&
        (isLoading ? <WaitingRows className="h-row" /> : t('No accessible activity to show.'))}
      {events.map((event, at) => {
        const day = dayOf(event.created_date)
        // The first event has none before it, so `!at` gives it a heading and keeps the lookup
        // from reaching index -1. With the days A, A, B, headings stand above the first and the
        // third event.
        const isNewDay = !at || dayOf(events[at - 1]!.created_date) !== day
        return (
          <Fragment key={event.id}>
            {isNewDay && <h3 className="chat-day">{dayName(event.created_date)}</h3>}
            <ActivityEvent event={event} isNamed={event.record?.id !== subject.record_id} />
          </Fragment>
        )
      })}
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('Older activity')}
        </Button>
      )}
    </section>
  )
}

/** `isNamed`: it says which record it is about. */
function ActivityEvent({ event, isNamed }: { event: CrmActivityEvent; isNamed: boolean }) {
  const { language } = useLanguage()
  const words = useRecordWords()
  const { instant } = useCrmFormatters()
  const { created_by, created_date, record } = event
  const view = viewOf(event)
  // An event without a view is left out, and this has to come before anything is read from the
  // view.
  if (!view) return null
  // The capitals matter: JSX takes a lower-case tag for an HTML element instead of a component.
  const { Content, Whole } = view
  const name = sayWords(view.nameOf(event), language)
  const time = <time dateTime={created_date}>{instant(created_date, { timeStyle: 'short' })}</time>
  // Empty where the event has no record or is about the one whose timeline this is. If the subject
  // has no record_id, as for a whole customer, each event that has a record links to it.
  const about = isNamed && record && (
    <Link
      dir="auto"
      className="crm-event-record ltr:text-left rtl:text-right"
      to={createPageUrl('CRM', { section: sectionOfRecord(record.kind), record: record.id })}
    >
      {record.title}
    </Link>
  )
  // Whole gets name, time and link ready-made and replaces the entire row, so iconOf and Content
  // have no effect beside it.
  if (Whole) return <Whole event={event} name={name} time={time} about={about} />
  return (
    <article className="crm-event">
      {createElement(view.iconOf?.(event) ?? RiridaActivity, { 'aria-hidden': true, size: 14 })}
      <div>
        <span>
          {name} <bdi className="text-muted">{words.person(created_by).name}</bdi>
        </span>
        {about}
        {Content && <Content event={event} />}
      </div>
      {time}
    </article>
  )
}
