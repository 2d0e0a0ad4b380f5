/** So begins what the server calls somebody in a call who has no account. */
export const GUEST = 'guest-'

export const isGuest = (email: string) => email.startsWith(GUEST) && !email.includes('@')
