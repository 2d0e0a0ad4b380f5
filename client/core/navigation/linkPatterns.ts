/** The secret in a link to a shared clip. */
export const isClipToken = (text: string) => /^([\w-]{32}|v1\.[^/]+)$/.test(text)

/** Whether a text may link to a clip: what looks more closely then comes late. */
export const mayNameClip = (text: string) => /\/c\/[\w-]{32}(?![\w-])|\/ClipMediaPlayer\?/.test(text)

/** 32 random bytes: invitations, quotations and a sign-in that changes hosts. */
export const isOneTimeToken = (text: string) => /^[\w-]{43}$/.test(text)
