import { createDialog } from '#client/ui/kit/createDialog.ts'

/** What people share and reserve, and the pages on which others book a time with the person. */
export const openScheduling = createDialog(() => import('#client/calendar/booking/SchedulingPanel.tsx'))
