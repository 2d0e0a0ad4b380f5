import { isNotificationLinkPath } from '#client/core/navigation/entityLinkPaths.ts'
import { isChatHost } from '#client/core/navigation/productHosts.ts'
import { isTaskPermalinkLocation } from '#client/core/navigation/taskAddresses.ts'

type Address = Pick<Location, 'pathname' | 'search' | 'hash' | 'hostname'>

/** What the address asks of the sign-in page, and of nobody after it. */
const spent = [
  'authPreview',
  'create_account',
  'invite',
  'workspace_invite',
  'reset',
  'email_signup',
  'sso_error',
  'language',
  'email',
]

/** Where mails about customers and figures lead, and what people keep a link to. */
const linkedPages = ['/CRM', '/Reports', '/Meet', '/Dashboards', '/WorkspaceEmail']

/** Where somebody goes who has signed in: to what they wanted to see, if a link led there, or else to the start page. */
export function returnAddress({ pathname, search, hash, hostname }: Address) {
  const query = new URLSearchParams(search)
  for (const name of spent) query.delete(name)
  const kept = query.size ? `?${query}` : ''
  // Somebody has invited them to talk.
  if (isChatHost(hostname) || query.has('contact')) return `/Chat${kept}`
  if (/^\/Settings\/?$/i.test(pathname) && query.get('accountDeletion') === '1') return `/Settings${kept}`
  if (isNotificationLinkPath(pathname) || isTaskPermalinkLocation({ pathname }, hostname))
    return `${pathname}${kept}${hash}`
  if (pathname.startsWith('/CustomerPortal')) return `${pathname}${kept}`
  const isInvited = pathname === '/RemoteDesk' && query.has('code') // to a remote session: the code would be lost
  return isInvited || linkedPages.includes(pathname) ? `${pathname}${kept}` : `/${kept}`
}
