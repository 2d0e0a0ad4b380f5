import { lazy, Suspense } from 'react'
import { Outlet } from 'react-router'
import { useAuth } from '#client/core/session/useAuth.ts'

const SignIn = lazy(() => import('#client/account/pages/SignIn.tsx'))

/** Pages are for people who are signed in. Anybody else signs in first, and is then where they wanted to go. */
export function Gate() {
  const { user, isLoadingAuth } = useAuth()
  if (user) return <Outlet />
  return <Suspense>{!isLoadingAuth && <SignIn />}</Suspense>
}
