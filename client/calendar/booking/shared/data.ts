import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/calendar/booking/functions.ts'

export const {
  saveAvailabilityPage,
  reserveCalendarResource,
  cancelCalendarReservation,
  getPublicAvailabilityPage,
  bookPublicAppointment,
} = callable(functions, {
  cancelCalendarReservation: {
    plan: ({ reservation_id: id }) => ({ entity: 'CalendarReservation', action: 'deleted', id }),
  },
})
