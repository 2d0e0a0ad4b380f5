import { lazy, Suspense, useEffect } from 'react'
import { Outlet } from 'react-router'
import { connectRealtime } from '#client/core/live/connectRealtime.ts'
import { useAuth } from '#client/core/session/useAuth.ts'

const SignIn = lazy(() => import('#client/account/pages/SignIn.tsx'))

/** Pages are for people who are signed in. Anybody else signs in first, and is then where they wanted to go. */
export function Gate() {
  const { user, isLoadingAuth } = useAuth()
  const isSignedIn = !!user
  useEffect(() => (isSignedIn ? connectRealtime() : undefined), [isSignedIn])
  if (user) return <Outlet />
  return <Suspense>{!isLoadingAuth && <SignIn />}</Suspense>
}
