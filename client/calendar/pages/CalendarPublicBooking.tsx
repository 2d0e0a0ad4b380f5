import '#client/calendar/booking/publicBooking.css'
import { useSearchParams } from 'react-router'
import { BookingSheet, ClosedBookingPage } from '#client/calendar/booking/BookingSheet.tsx'
import { useText } from '#client/calendar/booking/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Brand } from '#client/ui/Brand.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { languageNames, languages } from '#common/core/text/language.ts'

/** Where anybody books a time with somebody, also those without an account. */
export default function CalendarPublicBooking() {
  const t = useText()
  const { language, setLanguage } = useLanguage()
  const [query] = useSearchParams()
  const slug = query.get('slug')?.trim() ?? ''
  return (
    <main className="booking">
      <nav aria-label={t('Language')} className="booking-languages">
        {languages.map(each => (
          <Chip key={each} lang={each} aria-pressed={each === language} onClick={() => setLanguage(each)}>
            {languageNames[each]}
          </Chip>
        ))}
      </nav>
      {slug ? <BookingSheet key={slug} slug={slug} startAt={query.get('startAt') ?? ''} /> : <ClosedBookingPage />}
      <footer className="booking-foot">
        <Brand />
      </footer>
    </main>
  )
}
