import { useState } from 'react'
import { BookingPageDialog } from '#client/calendar/booking/BookingPageDialog.tsx'
import { bookingPageUrl } from '#client/calendar/booking/bookingPageUrl.ts'
import { useText } from '#client/calendar/booking/copy.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import type { RecordOf } from '#common/core/records.ts'

type BookingPage = RecordOf<'AvailabilityPage'>

/** The pages on which others book a time with the person. */
export function OwnBookingPages() {
  const t = useText()
  const { records, isLoading, error, reload } = useRecords('AvailabilityPage', { sort: 'title', limit: 100 })
  const [edited, edit] = useState<BookingPage | 'new'>()
  const copy = (slug: string) =>
    attempt(() => writeClipboardText(bookingPageUrl(slug)), {
      failed: t('Could not copy link'),
      done: t('Link copied'),
    })
  const add = (
    <Button variant={records.length ? 'secondary' : 'default'} onClick={() => edit('new')}>
      <RiridaPlus size={16} />
      {t('New booking page')}
    </Button>
  )
  return (
    <>
      {records.length ? (
        <>
          <ul className="scheduling-rows">
            {records.map(page => (
              <li key={page.id}>
                <div>
                  <b>
                    <bdi>{page.title}</bdi>
                  </b>
                  {page.active ? (
                    <a href={bookingPageUrl(page.slug)} target="_blank" rel="noreferrer">
                      <bdi>{page.slug}</bdi>
                    </a>
                  ) : (
                    <small>{t('Closed')}</small>
                  )}
                </div>
                {page.active && (
                  <RiridaIconButton label={`${t('Copy link')}: ${page.title}`} onClick={() => void copy(page.slug)}>
                    <RiridaCopy size={16} />
                  </RiridaIconButton>
                )}
                <RiridaIconButton label={`${t('Change')}: ${page.title}`} onClick={() => edit(page)}>
                  <RiridaPencil size={16} />
                </RiridaIconButton>
              </li>
            ))}
          </ul>
          {add}
        </>
      ) : isLoading || error ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <AppEmptyState
          title={t('Let others find a time with you')}
          description={t('A booking page shows when you are free. Each booking becomes a meeting in your calendar.')}
          action={add}
        />
      )}
      {edited && <BookingPageDialog page={edited === 'new' ? undefined : edited} onClose={() => edit(undefined)} />}
    </>
  )
}
