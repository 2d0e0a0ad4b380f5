import { createContext, useContext } from 'react'
import type { Account, SessionAnswer } from '#common/account/session.ts'

export interface Credentials {
  email: string
  password: string
  remember?: boolean
}

export interface Auth {
  user: Account | null
  isAuthenticated: boolean
  /** The session is being checked: nobody knows yet whether the person is signed in. */
  isLoadingAuth: boolean
  /** Why the last check failed, in the person's language. */
  authError: string | null
  /** Signs in. `beforeCommit` runs when the server has said yes, and before any screen shows it. */
  login: (credentials: Credentials, options?: { beforeCommit?: () => Promise<unknown> }) => Promise<SessionAnswer>
  logout: () => Promise<void>
  /** Signs out on this device; the routes then show the sign-in page. */
  navigateToLogin: () => Promise<void>
  /** Asks the server whether the session is still good. `optional`: nobody may be signed in, and that is fine. */
  checkAppState: (options?: { optional?: boolean }) => Promise<Account | null>
  /** Goes to a workspace, and saves the choice with the account. */
  selectActiveWorkspace: (workspaceId: string, options?: { notify?: boolean }) => Promise<void>
}

export const AuthContext = createContext<Auth | null>(null)

export function useAuth() {
  const auth = useContext(AuthContext)
  if (!auth) throw new Error('useAuth needs an AuthProvider above it')
  return auth
}
