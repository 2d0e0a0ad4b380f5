export const requests = {
  BOOKING_PAGE: ['Booking page', 'صفحهٔ رزرو', 'Randevu sayfası'],
  RESERVATION: ['Reservation', 'رزرو', 'Rezervasyon'],
  APPOINTMENT: ['Appointment', 'قرار', 'Randevu'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
