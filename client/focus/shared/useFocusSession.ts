import { useAuth } from '#client/core/session/useAuth.ts'

/** The stretch of quiet in which the person is now, on whichever device they began it. */
export const useFocusSession = () => useAuth().user?.focus ?? null
