import { type ComponentType, type ReactNode, useEffect, useLayoutEffect } from 'react'
import { BrowserRouter } from 'react-router'
import { AppRoutes } from '#client/boot/routes/AppRoutes.tsx'
import { takeReadingTime } from '#client/boot/routes/firstPage.ts'
import { ScrollRestoration } from '#client/boot/ScrollRestoration.tsx'
import { firstPageShown, removeBootstrapLoader } from '#client/boot/start/removeBootstrapLoader.ts'
import { AppCrash } from '#client/boot/trouble/AppCrash.tsx'
import { ErrorBoundary } from '#client/core/crashes/ErrorBoundary.tsx'
import { AuthProvider } from '#client/core/session/AuthProvider.tsx'
import { useAuth } from '#client/core/session/useAuth.ts'
import { LanguageProvider } from '#client/core/text/LanguageProvider.tsx'
import { ServiceGate } from '#client/platform/ServiceGate.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'
import { ThemeProvider } from '#client/ui/theme/ThemeProvider.tsx'
import { whenPageSettled } from '#client/ui/viewport/whenPageSettled.ts'

/** From the outside in: each can use those before it. */
const providers: ComponentType<{ children: ReactNode }>[] = [
  AuthProvider,
  LanguageProvider,
  ThemeProvider,
  AppDialogsProvider,
  BrowserRouter,
  ServiceGate,
]

/** The first page has the connection for itself, and so has the one after signing in. */
async function firstPage() {
  await firstPageShown
  await new Promise<void>(resolve => whenPageSettled(document.body, resolve))
}

const useLaterParts = createLateModule(async () => {
  await firstPage()
  return import('#client/boot/later/LaterParts.tsx')
})

/** For what only somebody who is signed in needs: its code stays out of the way to the sign-in page. */
const whenSignedIn = (load: () => Promise<() => () => void>) => () => {
  const running = load().then(start => start())
  return () => void running.then(stop => stop())
}

/** What goes on while somebody is signed in. Each answers how to stop. */
const companions = [
  whenSignedIn(async () => {
    const sinceBeginning = takeReadingTime() // what changes until the connection stands, the server tells afterwards
    await firstPage()
    await new Promise(resolve => setTimeout(resolve, 300))
    const { connectRealtime } = await import('#client/core/live/connectRealtime.ts')
    return () => connectRealtime(sinceBeginning)
  }),
  whenSignedIn(async () => {
    await firstPage()
    return (await import('#client/core/notifications/webPush.ts')).followPush
  }),
  whenSignedIn(async () => {
    await firstPage()
    return (await import('#client/core/notifications/permission.ts')).installNotificationPermissionPrompt
  }),
  whenSignedIn(async () => (await import('#client/boot/preloadPages.ts')).preloadMainPages),
]

async function joinWorker() {
  await firstPage()
  await new Promise(resolve => setTimeout(resolve, 1000)) // what the page reads comes first, too
  const worker = await import('#client/boot/joinWorker.ts')
  await worker.joinWorker()
}

export function RootApp() {
  useLayoutEffect(removeBootstrapLoader, [])
  useEffect(() => void joinWorker(), [])
  const pages = (
    <>
      <ScrollRestoration />
      <Companions />
      <AppRoutes />
      <LaterParts />
    </>
  )
  return (
    <ErrorBoundary name="app" fallback={(error, _, isReported) => <AppCrash error={error} isReported={isReported} />}>
      {providers.reduceRight(
        (children, Provider) => (
          <Provider>{children}</Provider>
        ),
        pages,
      )}
    </ErrorBoundary>
  )
}

/** For itself, so that only this is drawn when they are there. */
function LaterParts() {
  const later = useLaterParts()
  return later && <later.LaterParts />
}

function Companions() {
  const { user } = useAuth()
  const accountId = user?.must_change_password ? undefined : user?.id
  useEffect(() => {
    if (!accountId) return
    const stops = companions.map(start => start())
    return () => stops.forEach(stop => stop())
  }, [accountId])
  return null
}
