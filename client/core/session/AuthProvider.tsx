import '#client/core/device/drafts.ts' // whoever signs out takes theirs along, also from a page without a composer
import { type ReactNode, useEffect, useMemo, useState, useSyncExternalStore } from 'react'
import { authService } from '#client/core/session/authService.ts'
import { createSession } from '#client/core/session/createSession.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'

/** The outermost of the application's providers: tells everything below who is signed in. */
export function AuthProvider({ children }: { children: ReactNode }) {
  const [session] = useState(() => createSession(authService))
  useEffect(() => session.start(), [session])
  const state = useSyncExternalStore(session.subscribe, session.getSnapshot)
  const auth = useMemo(() => ({ ...session, ...state, isAuthenticated: !!state.user }), [session, state])
  return <AuthContext value={auth}>{children}</AuthContext>
}
