import { canonicalAppUrl } from '#client/core/navigation/appAddresses.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'

/** Where anybody opens a booking page. */
export const bookingPageUrl = (slug: string) => canonicalAppUrl('calendar', createPageUrl('Book', { slug }))
