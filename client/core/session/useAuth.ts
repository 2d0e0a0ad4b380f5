import { createContext, useContext } from 'react'

/** The signed-in account as the server describes it. */
export interface SessionUser {
  id: string
  email: string
  full_name?: string
  active_workspace_id?: string | null
  language_preference?: string | null
  profile?: Record<string, unknown>
  [field: string]: unknown
}

export interface Auth {
  user: SessionUser | null
  isAuthenticated: boolean
  /** The session is being checked: nobody knows yet whether the person is signed in. */
  isLoadingAuth: boolean
  /** Why the last check failed, in the person's language. */
  authError: string | null
  logout: () => Promise<void>
  /** Signs out on this device; the routes then show the sign-in page. */
  navigateToLogin: () => Promise<void>
  /** Asks the server whether the session is still good. `optional`: nobody may be signed in, and that is fine. */
  checkAppState: (options?: { optional?: boolean }) => Promise<SessionUser | null>
  /** Goes to a workspace, and saves the choice with the account. */
  selectActiveWorkspace: (workspaceId: string, options?: { notify?: boolean }) => Promise<void>
}

export const AuthContext = createContext<Auth | null>(null)

export function useAuth() {
  const auth = useContext(AuthContext)
  if (!auth) throw new Error('useAuth needs an AuthProvider above it')
  return auth
}
