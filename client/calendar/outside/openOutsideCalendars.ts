import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Connects calendars that people have elsewhere, and takes over files of them. */
export const openOutsideCalendars = createDialog(() => import('#client/calendar/outside/OutsideCalendarsDialog.tsx'))
