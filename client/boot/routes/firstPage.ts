import { findPublicRoute } from '#client/boot/routes/publicRoutes.ts'
import { findSignedInRoute } from '#client/boot/routes/signedInRoutes.ts'
import { LazySignedInApp } from '#client/boot/signed-in/LazySignedInApp.ts'
import { preloadPage } from '#client/core/navigation/pageRegistry.ts'
import { currentHostPage } from '#client/core/navigation/productHosts.ts'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'

/** Loads the page that will show first. The start page shows its loading screen meanwhile, so nothing else has to. */
export async function loadFirstPage() {
  const open = findPublicRoute(window.location)
  if (open) return preloadPage(open.page)
  if (!accessTokenStore.get()) return preloadPage('SignIn')
  const route = findSignedInRoute(window.location, currentHostPage())
  const frame = LazySignedInApp.preload().catch(() => {}) // it says what is wrong when it shows
  await Promise.all([frame, route && 'page' in route && preloadPage(route.page)])
}
