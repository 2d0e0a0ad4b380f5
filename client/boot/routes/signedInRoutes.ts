import { officeAutomationRedirectUrl } from '#client/core/access/officeAutomationRedirectUrl.ts'
import { isNotificationLinkPath } from '#client/core/navigation/entityLinkPaths.ts'
import { findPageName, hasPage } from '#client/core/navigation/pageRegistry.ts'
import { isHostDefaultPath } from '#client/core/navigation/productHosts.ts'

// The first of these that there is.
const startPages = ['Home', 'Spaces']

/** The page at "/". A host of the product can stand for a page of its own. */
export const startPageName = (hostPage = '') =>
  hostPage && hostPage !== 'Dashboards' && hasPage(hostPage) ? hostPage : (startPages.find(hasPage) ?? '')

/** `movedTo` is for those who may open the page. `address` is what the browser is to show for it. */
type SignedInRoute =
  | { page: string; props?: Record<string, string>; address?: string }
  | { page: string; movedTo: string }
  | { redirect: string }

/** What an address opens for somebody who is signed in. Nothing for one that leads nowhere. */
export function findSignedInRoute(
  { pathname, search, hash }: Pick<Location, 'pathname' | 'search' | 'hash'>,
  hostPage = '',
  isSimple = false,
): SignedInRoute | undefined {
  const path = pathname.replace(/(?<=[^/])\/+$/, '')
  const start = startPageName(hostPage)
  const hasSimpleHome = isSimple && (!hostPage || hostPage === 'Dashboards')
  if (path === '/' && hasSimpleHome && !search && !hash) return { page: 'SimpleDashboard', address: '/SimpleDashboard' }
  if (path === '/') return { page: start }
  if (/^\/(Analytics|Login)$/i.test(path)) return { redirect: '/' }
  if (isNotificationLinkPath(path) && hasPage('NotificationLink')) {
    return { page: 'NotificationLink', props: { token: path.split('/')[2]! } }
  }

  const name = /^\/[^/]+$/.test(path) ? path.slice(1) : ''
  const page = findPageName(name)
  const movedTo = hasPage('OfficeAutomation') && officeAutomationRedirectUrl(page || name, search)
  if (movedTo) return { page: page || name, movedTo }
  if (!page) return
  if (page === 'SimpleDashboard' && !isSimple) return { page: start, address: '/' }
  if (isHostDefaultPath(start, path, hostPage)) return { redirect: `/${search}${hash}` }
  const query = new URLSearchParams(search)
  if (page === 'Settings' && query.get('accountDeletion') === '1') return { page: 'AccountDeletion' }
  const isReport = query.has('report_scope') || hash === '#task-reports'
  if (page === 'Dashboards' && isReport && hasPage('Reports')) return { redirect: `/Reports${search}` }
  return { page }
}
