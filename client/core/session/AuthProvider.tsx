import '#client/core/device/drafts.ts' // whoever signs out takes theirs along, also from a page without a composer
import { type ReactNode, useEffect, useMemo, useState, useSyncExternalStore } from 'react'
import { authService } from '#client/core/session/authService.ts'
import { createSession } from '#client/core/session/createSession.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

/** The outermost of the application's providers: tells everything below who is signed in. */
export function AuthProvider({ children }: { children: ReactNode }) {
  const [session] = useState(() => createSession(authService))
  useEffect(() => session.start(), [session])
  const state = useSyncExternalStore(session.subscribe, session.getSnapshot)
  const { id, timezone } = state.user ?? {}
  // As long as they have chosen no time zone, the server writes to them as the clock of this device goes.
  useEffect(() => {
    const device_timezone = browserTimeZone()
    const isKnown = session.getSnapshot().user?.device_timezone === device_timezone
    if (id && !timezone && !isKnown) authService.updatePreferences({ device_timezone }).catch(() => {}) // the next page tries again
  }, [session, id, timezone])
  const auth = useMemo(() => ({ ...session, ...state, isAuthenticated: !!state.user }), [session, state])
  return <AuthContext value={auth}>{children}</AuthContext>
}
