/** So begins what the server calls somebody in a call who has no account. */
export const GUEST = 'guest-'

/** Neither a guest nor the assistant: somebody with an address. */
export const hasAccount = (email: string) => email.includes('@')

export const isGuest = (email: string) => email.startsWith(GUEST) && !email.includes('@')
