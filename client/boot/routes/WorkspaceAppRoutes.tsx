import { Suspense } from 'react'
import { useLocation } from 'react-router'
import { PageSurface } from '#client/boot/routes/PageSurface.tsx'
import { LazySignedInApp } from '#client/boot/signed-in/LazySignedInApp.ts'
import { PageTrouble } from '#client/boot/trouble/PageTrouble.tsx'
import { ErrorBoundary } from '#client/core/crashes/ErrorBoundary.tsx'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { currentHostPage } from '#client/core/navigation/productHosts.ts'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

const SignInTransfer = lazyPage(() => import('#client/account/sign-in/SignInTransfer.tsx'), 'SignInTransfer')

/** Pages for people who are signed in. Anybody else signs in first, and is then where they wanted to go. */
export function WorkspaceAppRoutes() {
  const { user, isLoadingAuth, isArriving } = useAuth()
  const { search } = useLocation()
  // Whoever comes from the sign-in of all hosts may be somebody else than was signed in here, or that session has ended meanwhile.
  if (isArriving || (!user && isLoadingAuth && accessTokenStore.get())) return <PageLoader page />
  const isSigningIn = !user || isAboutSigningIn(search)
  if (isSigningIn && currentHostPage())
    return (
      <Suspense fallback={<PageLoader page />}>
        <SignInTransfer />
      </Suspense>
    )
  if (isSigningIn) return <PageSurface page="SignIn" address="" />
  return (
    <ErrorBoundary
      name="frame"
      fallback={(error, retry, isReported) => (
        <PageTrouble
          error={error}
          isReported={isReported}
          retry={() =>
            void LazySignedInApp.preload()
              .catch(() => {})
              .finally(retry)
          }
        />
      )}
    >
      <Suspense fallback={<PageLoader page />}>
        <LazySignedInApp user={user} />
      </Suspense>
    </ErrorBoundary>
  )
}

/** The links in some mails lead to the sign-in page, whoever is signed in there. */
function isAboutSigningIn(search: string) {
  const query = new URLSearchParams(search)
  return query.get('authPreview') === '1' || query.has('reset') || query.has('email_signup')
}
