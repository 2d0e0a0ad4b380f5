const DAY_MS = 86_400_000

/** For how many days something can still be restored, the one that has begun among them. */
export const daysLeft = (restoreUntil: string, now = Date.now()) =>
  Math.max(0, Math.ceil((Date.parse(restoreUntil) - now) / DAY_MS))
