/** The name of a booking page, from its address or by itself. */
export function readBookingSlug(typed: string) {
  const text = typed.trim()
  const address = URL.canParse(text) ? new URL(text) : undefined
  const slug = address ? (address.pathname.toLowerCase() === '/book' ? address.searchParams.get('slug') : '') : text
  return slug && /^[\w-]{1,150}$/.test(slug) ? slug : undefined
}
