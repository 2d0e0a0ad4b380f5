/** The code of a meeting: abc-defg-hij. */
export const isMeetingCode = (text: string) => /^[a-z]{3}-[a-z]{4}-[a-z]{3}$/i.test(text)

/** The secret in a link to a shared clip. */
export const isClipToken = (text: string) => /^([\w-]{32}|v1\.[^/]+)$/.test(text)

/** 32 random bytes: invitations, quotations and a sign-in that changes hosts. */
export const isOneTimeToken = (text: string) => /^[\w-]{43}$/.test(text)
