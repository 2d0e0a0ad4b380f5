import '#client/chat/shared/stream/Stream.css'
import '#client/crm/records/shared/CrmTimeline.css'
import { Fragment } from 'react'
import { Link } from 'react-router'
import { useDays } from '#client/chat/shared/stream/useDays.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/records/shared/copy.ts'
import {
  ACTIVITY_CHANGE_FIELDS,
  ACTIVITY_EVENT_LABELS,
  type ActivityField,
  type ActivityLabel,
  labelOfActivity,
  rowsOfActivity,
} from '#client/crm/records/shared/describeActivity.ts'
import { PrivateNote } from '#client/crm/records/shared/PrivateNote.tsx'
import { type ActivitySubject, useCrmActivity } from '#client/crm/records/shared/useCrmActivity.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { searchResultPath } from '#client/shell/shared/searchResultPath.ts'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaArrowRight } from '#client/ui/icons/RiridaArrowRight.ts'
import { RiridaGitMerge } from '#client/ui/icons/RiridaGitMerge.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaReceipt } from '#client/ui/icons/RiridaReceipt.ts'
import { RiridaSprout } from '#client/ui/icons/RiridaSprout.ts'
import { RiridaUnlink } from '#client/ui/icons/RiridaUnlink.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { CrmActivityEvent } from '#common/crm/records/page/functions.ts'
import { sectionOfRecord } from '#common/crm/records/records.ts'

const icons: Partial<Record<ActivityLabel, typeof RiridaActivity>> = {
  CREATED: RiridaPlus,
  ARCHIVE: RiridaArchive,
  ASSIGNMENT_CHANGED: RiridaPeople,
  ACCESS_CHANGED: RiridaPeople,
  LEAD_CONVERTED: RiridaSprout,
  TICKET_MERGED: RiridaGitMerge,
  MERGE_UNDONE: RiridaGitMerge,
  RESOURCE_LINKED: RiridaLink,
  RESOURCE_UNLINKED: RiridaUnlink,
  QUOTE_VERSION_ADDED: RiridaReceipt,
  QUOTE_ISSUED: RiridaReceipt,
  QUOTE_ACCEPTED: RiridaReceipt,
  QUOTE_DECLINED: RiridaReceipt,
  QUOTE_EXPIRED: RiridaReceipt,
}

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
  const t = useText()
  const words = useRecordWords()
  const { instant } = useCrmFormatters()
  const { created_by, created_date, record, body, resource } = event
  const label = labelOfActivity(event)
  const rows = rowsOfActivity(event)
  const person = words.person(created_by)
  const time = <time dateTime={created_date}>{instant(created_date, { timeStyle: 'short' })}</time>
  const about = isNamed && record && (
    <Link
      dir="auto"
      className="crm-event-record ltr:text-left rtl:text-right"
      to={createPageUrl('CRM', { section: sectionOfRecord(record.kind), record: record.id })}
    >
      {record.title}
    </Link>
  )
  if (body !== undefined)
    return <PrivateNote note={{ created_by, body }} time={time} label={t('Private note')} about={about} />

  const Icon = icons[label] ?? RiridaActivity
  const change = (row: (typeof rows)[number]) => <Values key={row.field} {...row} isFirst={label === 'CREATED'} />
  return (
    <article className="crm-event">
      <Icon aria-hidden size={14} />
      <div>
        <span>
          {t(ACTIVITY_EVENT_LABELS[label])} <bdi className="text-muted">{person.name}</bdi>
        </span>
        {about}
        {resource && (
          <Link dir="auto" className="crm-event-record ltr:text-left rtl:text-right" to={searchResultPath(resource)}>
            {resource.title}
          </Link>
        )}
        {rows.length === 1 && change(rows[0]!)}
        {rows.length > 1 && (
          <details>
            <summary>{t('Change details')}</summary>
            <dl>
              {rows.map(row => (
                <div key={row.field}>
                  <dt>{t(ACTIVITY_CHANGE_FIELDS[row.field])}</dt>
                  <dd>{change(row)}</dd>
                </div>
              ))}
            </dl>
          </details>
        )}
      </div>
      {time}
    </article>
  )
}

interface ValuesProps {
  field: ActivityField
  from: unknown
  to: unknown
  isFirst: boolean
}

/** What stood there before, and what stands there now. */
function Values({ field, from, to, isFirst }: ValuesProps) {
  const t = useText()
  const { stages, queueName, teamName, person, status } = useRecordWords()
  const { decimal, money } = useCrmFormatters()
  function say(value: unknown) {
    if (field === 'archived_at') return value ? t('Yes') : t('No')
    if (typeof value === 'number') return decimal(String(value))
    if (typeof value !== 'string' || !value) return '—'
    if (field === 'status' || field === 'priority') return status(value)
    if (field === 'amount') return money(value, '')
    if (field === 'owner_email') return person(value).name
    if (field === 'stage_id') return stages.get(value)?.name ?? '—'
    if (field === 'queue_id') return queueName(value) ?? '—'
    if (field === 'team_id') return teamName(value) ?? '—'
    return value
  }
  return (
    <span className="crm-values">
      {!isFirst && (
        <>
          <bdi>{say(from)}</bdi>
          <RiridaArrowRight aria-label={t('became')} size={12} className="rtl:-scale-x-100" />
        </>
      )}
      <bdi className="font-medium text-text">{say(to)}</bdi>
    </span>
  )
}
