import { findPublicRoute } from '#client/boot/routes/publicRoutes.ts'
import { currentLayout, findSignedInRoute } from '#client/boot/routes/signedInRoutes.ts'
import { preloadPage } from '#client/core/navigation/pageRegistry.ts'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'

/** Loads the page that will show first. The start page shows its loading screen meanwhile, so nothing else has to. */
export async function loadFirstPage() {
  const open = findPublicRoute(window.location)
  if (open) return preloadPage(open.page)
  if (!accessTokenStore.get()) return preloadPage('SignIn')
  const route = findSignedInRoute(window.location, currentLayout())
  if (route && 'page' in route) await preloadPage(route.page)
}
