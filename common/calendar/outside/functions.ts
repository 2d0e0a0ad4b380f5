import type { CalendarProvider } from '#common/calendar/events/records.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

type Connection = RecordOf<'CalendarConnection'>

/** Which providers somebody has set up on this server. */
export const readCalendarConfig = read<(input: object) => { google_configured: boolean; outlook_configured: boolean }>({
  isAccountWide: true,
})

/** Asks the provider first whether it lets us in. Without an Apple ID it makes a link that Apple's calendar subscribes to. */
export const connectAppleCalendar = read<(input: { apple_id?: string; app_password?: string }) => Connection>({
  isDirect: true,
})

/** Where the person lets us into their calendars. They come back to the calendar page, with what `finishCalendarSignIn` takes. */
export const startCalendarSignIn = read<
  (input: { provider: Exclude<CalendarProvider, 'apple'> }) => { auth_url: string }
>({ isDirect: true })

export const finishCalendarSignIn = read<(input: { state: string; code: string; iss?: string }) => Connection>({
  isDirect: true,
})

/** The link stops working, the password is forgotten, and what came from there goes. */
export const disconnectCalendar = change<(input: { connection_id: string }) => { disconnected: true }>()

export const updateCalendarPreferences = change<
  (input: {
    connection_id: string
    auto_push_enabled?: boolean
    /** The calendars that show. */
    calendar_ids?: string[]
    default_calendar_id?: string
  }) => Connection
>()

/** The secret link of a subscription. */
export const readCalendarLink = read<(input: { connection_id: string }) => { subscription_url: string }>({
  isDirect: true,
})

/** Reads all that is connected again, and copies there what is still to come. */
export const syncCalendars = change<(input: object) => { connections: number }>()

/** Takes over the events of a file that another calendar has written. Those of the same file stand there once, however often. */
export const importCalendarFile = read<
  (input: { file_name: string; text: string; timezone: string }) => { events: number }
>({ isDirect: true })

/** Takes out again what has come with files: one event, or all of them. */
export const removeImportedEvents = read<(input: { event_id?: string }) => object>({ isDirect: true })
