import { readOriginalEmail } from '#client/email/read/data.ts'

/** For a pointer that comes near a mail: it is there by the time somebody opens it. */
export const preloadEmail = (sourceId: string) => void readOriginalEmail({ sourceId }).catch(() => {})
