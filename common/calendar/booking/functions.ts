import type { BookingSlot } from '#common/calendar/booking/records.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

/** What visitors see of a booking page. */
export interface PublicBookingPage extends Pick<
  Records['AvailabilityPage'],
  'title' | 'description' | 'duration_minutes' | 'timezone'
> {
  workspace_name: string
}

/** What a visitor has booked. */
export interface BookedAppointment {
  id: string
  start_at: string
  timezone: string
  /** Opens the meeting for them. */
  guest_url: string
}

/** Makes a booking page of the caller, or changes it. Without a `slug` it gets one that nobody guesses. */
export const saveAvailabilityPage = change<
  (input: Records['AvailabilityPage'] & { page_id?: string }) => { page: RecordOf<'AvailabilityPage'> }
>({ cooldownMs: 0 })

export const reserveCalendarResource = change<
  (input: { resource_id: string; title: string; start_at: string; end_at: string }) => {
    reservation: RecordOf<'CalendarReservation'>
  }
>({ cooldownMs: 0 })

/** By whoever has made it, or who looks after the resources. */
export const cancelCalendarReservation = change<(input: { reservation_id: string }) => object>()

/** A booking page as anybody sees it, and the next times that are free. */
export const getPublicAvailabilityPage = read<
  (input: { slug: string }) => { page: PublicBookingPage; slots: BookingSlot[] }
>({ isAccountWide: true, staleIfError: false })

export const bookPublicAppointment = change<
  (input: {
    slug: string
    startAt: string
    endAt: string
    guestName: string
    guestEmail: string
    notes: string
    /** In which the guest is written to. */
    language: Language
  }) => { appointment: BookedAppointment }
>({ isDirect: true })
