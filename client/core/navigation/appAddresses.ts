import {
  createHostPages,
  isPrimaryBuild,
  type PageLocation,
  type ProductDomains,
  productDomains,
} from '#client/core/navigation/productHosts.ts'
import { APP_CATALOGUE } from '#common/access/apps.ts'

const ownSubdomains = ['chat', 'calendar', 'meet', 'clips', 'forms', 'vault', 'remote']
const appsWithoutHost = ['office', 'rollcall', 'members', 'platformAdmin', 'support', 'bugReports']

/** An app by the key that addresses know: what people call the task manager is the workspace itself. */
const hostKeyOf = (app: string) => (app === 'home' ? 'workspace' : app)

const firstSegment = (path: string) => /^\/*([^/?#]*)/.exec(path)![1]!

/** `ListView?list_id=…` in its two parts. */
export function splitPageRoute(page: string, defaultRoute = 'Inbox') {
  const [, route = '', suffix = ''] = /^\/*([^?#]*)(.*)$/s.exec(page)!
  return { route: route || defaultRoute, suffix }
}

/** The key of the app that lists the page, or an empty text. */
export function appKeyForPath(path: string) {
  const page = firstSegment(path).toLowerCase()
  const app = APP_CATALOGUE.find(({ pages }) => pages.some(each => each.toLowerCase() === page))
  return hostKeyOf(app?.id ?? '')
}

/**
 * Addresses of pages, wherever their app is served. Without domains of its own an installation is at one origin, and all
 * that these answer lies there.
 */
export function createAppAddresses(domains: ProductDomains) {
  const { primary, alternate } = domains
  const hasDomains = !!primary || !!alternate
  const { PRODUCT_HOST_PAGES, pageForHost, isChatHost } = createHostPages(domains)
  const originOf = (label: string, domain: string) => `https://${label}.${domain}`

  const buildDomain = isPrimaryBuild(domains) ? primary : alternate

  /** The origin of each app under a domain. */
  function appHostsFor(domain: string): Readonly<Record<string, string>> {
    const [tasks, app] = [originOf('tasks', domain), originOf('app', domain)]
    const workspace = domain === primary ? tasks : app
    const ownHost = (label: string) => (domain === primary ? originOf(label, domain) : workspace)
    return Object.freeze({
      workspace,
      tasks,
      automations: tasks,
      documents: ownHost('docs'),
      email: ownHost('mail'),
      crm: ownHost('crm'),
      ...Object.fromEntries(ownSubdomains.map(label => [label, originOf(label, domain)])),
      ...Object.fromEntries(appsWithoutHost.map(key => [key, workspace])),
    })
  }

  /** Where there are no domains, every app is here. */
  const canonicalHosts = ({ origin }: PageLocation): Readonly<Record<string, string>> =>
    hasDomains ? appHostsFor(buildDomain) : Object.fromEntries(Object.keys(appHostsFor('')).map(app => [app, origin]))

  function currentHosts(location: PageLocation) {
    const isAlternate = ['app', 'tasks', ...ownSubdomains].some(
      label => alternate && location.hostname === `${label}.${alternate}`,
    )
    return isAlternate ? appHostsFor(alternate) : canonicalHosts(location)
  }

  const hostOf = (origin: string) => origin.replace(/^https?:\/\//, '')
  const knownHosts = new Set([...Object.keys(PRODUCT_HOST_PAGES), `login.${primary}`])
  const isLocalOrUnknownHost = (host: string) => !knownHosts.has(host.toLowerCase())

  function isWorkspaceOrTasksOrigin(location: PageLocation = window.location) {
    const { workspace, tasks } = currentHosts(location)
    return location.origin === workspace || location.origin === tasks
  }

  /** Whether the address leads to another of the product's hosts, where the person has to be signed in anew. */
  function isOtherAppUrl(address: string, location: PageLocation = window.location) {
    const origin = URL.canParse(address, location.origin) && new URL(address, location.origin).origin
    return !!origin && origin !== location.origin && Object.values(currentHosts(location)).includes(origin)
  }

  /** The address that opens a page of an app from here: a path, or a whole address where another host serves it. */
  function appPageUrl(app: string, page: string, location: PageLocation = window.location, keepsPageName = false) {
    const { route, suffix } = splitPageRoute(page)
    const path = `/${route}${suffix}`
    const key = app === 'tasks' ? 'workspace' : hostKeyOf(app)
    const hosts = currentHosts(location)
    let origin = hosts[key]
    if (isLocalOrUnknownHost(location.hostname) || !origin) return path
    if (!domains.hasPerAppHosts && key !== 'chat' && origin !== location.origin) origin = hosts.workspace!
    const hostPage = pageForHost(hostOf(origin)).toLowerCase()
    const isHostPage = hostPage === route.toLowerCase() && hostPage !== 'inbox'
    const ownPath = isHostPage && !keepsPageName ? `/${suffix}` : path
    return origin === location.origin ? ownPath : origin + ownPath
  }

  /** As `appPageUrl`, for going there: within the workspace every page opens in place, only the chat has its own host. */
  function appNavigationUrl(app: string, page: string, location: PageLocation = window.location) {
    if (app === 'chat' || appKeyForPath(page) === 'chat') return appPageUrl('chat', page, location)
    const { route, suffix } = splitPageRoute(page)
    return isWorkspaceOrTasksOrigin(location) ? `/${route}${suffix}` : appPageUrl(app, page, location, true)
  }

  /** The whole address of a page, to be sent to others. An empty text for an app that does not exist. */
  function canonicalAppUrl(app: string, page: string, location: PageLocation = window.location) {
    const origin = canonicalHosts(location)[hostKeyOf(app)]
    if (!origin) return ''
    const hostPage = hasDomains ? pageForHost(hostOf(origin)) : ''
    const { route, suffix } = splitPageRoute(page, hostPage || undefined)
    return `${origin}/${route.toLowerCase() === hostPage.toLowerCase() ? '' : route}${suffix}`
  }

  const taskShareUrl = ({ share_path, path }: { share_path?: string; path?: string }) =>
    canonicalAppUrl('tasks', share_path || path || '')

  /** Where a page is to be opened instead, because it belongs to another host than this one. Else an empty text. */
  function appHostRedirectUrl(page: string, location: PageLocation = window.location) {
    const { hostname, origin, search, hash } = location
    if (isLocalOrUnknownHost(hostname) || !pageForHost(hostname)) return ''
    const name = firstSegment(page)
    if (isChatHost(hostname) && ['Settings', 'Profile', 'Support'].includes(name)) return ''
    const app = appKeyForPath(page)
    const hosts = currentHosts(location)
    if (!app || !hosts[app] || (app === 'workspace' && origin === hosts.tasks)) return ''
    const address = appPageUrl(app, name, location)
    return isOtherAppUrl(address, location) ? address + search + hash : ''
  }

  return {
    isWorkspaceOrTasksOrigin,
    isLocalOrUnknownHost,
    isOtherAppUrl,
    appPageUrl,
    appNavigationUrl,
    canonicalAppUrl,
    taskShareUrl,
    appHostRedirectUrl,
  }
}

export const {
  isWorkspaceOrTasksOrigin,
  isLocalOrUnknownHost,
  isOtherAppUrl,
  appPageUrl,
  appNavigationUrl,
  canonicalAppUrl,
  taskShareUrl,
  appHostRedirectUrl,
} = createAppAddresses(productDomains)
