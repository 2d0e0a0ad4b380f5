/*
 * Hands the session's state and actions down the component tree through a context, which is null
 * without a provider, and then the hook throws.
 */
import { createContext, useContext } from 'react'
import type { createSession, SessionState } from '#client/core/session/createSession.ts'

type Session = ReturnType<typeof createSession>

export interface Auth extends SessionState, Omit<Session, 'start' | 'subscribe' | 'getSnapshot'> {
  isAuthenticated: boolean
}

export const AuthContext = createContext<Auth | null>(null)

export function useAuth() {
  const auth = useContext(AuthContext)
  if (!auth) throw new Error('useAuth needs an AuthProvider above it')
  return auth
}
