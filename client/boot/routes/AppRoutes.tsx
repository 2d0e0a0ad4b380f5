import { useLayoutEffect } from 'react'
import { useLocation } from 'react-router'
import { PageSurface } from '#client/boot/routes/PageSurface.tsx'
import { findPublicRoute } from '#client/boot/routes/publicRoutes.ts'
import { findSignedInRoute } from '#client/boot/routes/signedInRoutes.ts'
import { WorkspaceAppRoutes } from '#client/boot/routes/WorkspaceAppRoutes.tsx'
import { appUpdate } from '#client/core/navigation/appUpdate.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { currentHostPage } from '#client/core/navigation/productHosts.ts'
import { isTaskPermalinkLocation } from '#client/core/navigation/taskAddresses.ts'

/** Which page answers the address. */
export function AppRoutes() {
  const location = useLocation()
  const { pathname } = location
  const isTask = hasPage('TaskPermalink') && isTaskPermalinkLocation(location)
  useLayoutEffect(() => {
    // A task opens over its page, with all that somebody is typing there.
    if (!isTask) appUpdate.enterPage(pathname)
  }, [isTask, pathname])

  const hostPage = currentHostPage()
  const open = findPublicRoute(location, hostPage)
  if (open && hasPage(open.page)) return <PageSurface key={pathname} address={pathname} {...open} />

  if (isTask || findSignedInRoute(location, hostPage)) return <WorkspaceAppRoutes />
  return <PageSurface page="NotFoundPage" address={pathname} />
}
