import { isNotificationLinkPath } from '#client/core/navigation/entityLinkPaths.ts'
import { findPageName, hasPage } from '#client/core/navigation/pageRegistry.ts'
import { currentHostPage, isHostDefaultPath } from '#client/core/navigation/productHosts.ts'

export interface Layout {
  isPhone: boolean
  /** The page that the host stands for, if it is one of the product's. */
  hostPage: string
}

export const currentLayout = (): Layout => ({
  isPhone: matchMedia('(max-width: 767px)').matches,
  hostPage: currentHostPage(),
})

// The first of these that there is.
const startPages = ['Dashboards', 'Spaces']

/** The page at "/". */
export function startPageName({ isPhone, hostPage }: Layout) {
  if (hostPage && hostPage !== 'Dashboards' && hasPage(hostPage)) return hostPage
  return isPhone && hasPage('Home') ? 'Home' : (startPages.find(hasPage) ?? '')
}

type Route = { page: string; props?: Record<string, string> } | { redirect: string }

/** What an address opens for somebody who is signed in. Nothing for one that leads nowhere. */
export function findSignedInRoute(
  { pathname, search, hash }: Pick<Location, 'pathname' | 'search' | 'hash'>,
  layout: Layout,
): Route | undefined {
  const path = pathname.replace(/(?<=.)\/+$/, '')
  const start = startPageName(layout)
  if (path === '/') return { page: start }
  if (/^\/(Analytics|Login)$/i.test(path)) return { redirect: '/' }
  if (isNotificationLinkPath(path) && hasPage('NotificationLink')) {
    return { page: 'NotificationLink', props: { token: path.split('/')[2]! } }
  }

  const page = /^\/[^/]+$/.test(path) ? findPageName(path) : ''
  if (!page) return
  if (isHostDefaultPath(start, path, layout.hostPage)) return { redirect: `/${search}${hash}` }
  if (page === 'Home' && !layout.isPhone && start !== 'Home') return { redirect: `/${start}` }
  const isReport = new URLSearchParams(search).has('report_scope') || hash === '#task-reports'
  if (page === 'Dashboards' && isReport && hasPage('Reports')) return { redirect: `/Reports${search}` }
  return { page }
}
