import { withoutLastSlashes } from '#common/core/text/withoutLastSlashes.ts'
/** Where a page is: `window.location`, or another address in its parts. */
export type PageLocation = Pick<Location, 'hostname' | 'origin' | 'pathname' | 'search' | 'hash'>

export interface ProductDomains {
  /** An installation may serve each app on a sub-domain of its own, under one or two domains. Mostly there are none. */
  primary: string
  alternate: string
  /** Where links to tasks lead. It tells under which of the domains this build is served. */
  tasksOrigin: string
  /** Whether every app has moved to its own sub-domain. Until then only the chat has. */
  hasPerAppHosts: boolean
}

/** Settings of the build. */
export const productDomains: ProductDomains = {
  primary: import.meta.env.VITE_PRIMARY_PRODUCT_DOMAIN ?? '',
  alternate: import.meta.env.VITE_ALTERNATE_PRODUCT_DOMAIN ?? '',
  tasksOrigin: import.meta.env.VITE_TASKS_ORIGIN ?? '',
  hasPerAppHosts: import.meta.env.VITE_PER_APP_HOSTS === 'true',
}

/** The page that a sub-domain stands for, and under which domains it exists. */
const subdomains = [
  { label: 'chat', page: 'Chat', in: ['primary', 'alternate', 'development'] },
  { label: 'app', page: 'Dashboards', in: ['alternate'] },
  { label: 'tasks', page: 'Dashboards', in: ['primary', 'alternate', 'development'] },
  { label: 'docs', page: 'Documents', in: ['primary', 'development'] },
  { label: 'crm', page: 'CRM', in: ['primary', 'development'] },
  { label: 'mail', page: 'WorkspaceEmail', in: ['primary', 'alternate', 'development'] },
  { label: 'calendar', page: 'Calendar', in: ['primary', 'alternate', 'development'] },
  { label: 'meet', page: 'Meet', in: ['primary', 'alternate', 'development'] },
  { label: 'clips', page: 'Clips', in: ['primary', 'alternate', 'development'] },
  { label: 'forms', page: 'Forms', in: ['primary', 'alternate', 'development'] },
  { label: 'vault', page: 'Vault', in: ['primary', 'alternate', 'development'] },
  { label: 'remote', page: 'RemoteDesk', in: ['primary', 'alternate', 'development'] },
]

const normalizeHost = (host: string) => host.trim().toLowerCase().replace(/:\d+$/, '').replace(/\.$/, '')

/** Which page a host name stands for. */
export function createHostPages({ primary, alternate }: Pick<ProductDomains, 'primary' | 'alternate'>) {
  const pages: Record<string, string> = {}
  for (const { label, page, in: domains } of subdomains) {
    if (primary && domains.includes('primary')) pages[`${label}.${primary}`] = page
    if (alternate && domains.includes('alternate')) pages[`${label}.${alternate}`] = page
  }

  function pageForHost(name: string) {
    const host = normalizeHost(name)
    const label = host.endsWith('.localhost') && host.split('.')[0]
    return pages[host] ?? subdomains.find(each => each.label === label && each.in.includes('development'))?.page ?? ''
  }

  return {
    /** Only those that are served to people: in development there are more, to which no link may lead. */
    PRODUCT_HOST_PAGES: Object.freeze(pages),
    pageForHost,
    isMeetHost: (host: string) => pageForHost(host) === 'Meet',
    isClipsHost: (host: string) => pageForHost(host) === 'Clips',
    isChatHost: (host = window.location.hostname) => pageForHost(host) === 'Chat',
  }
}

export const { PRODUCT_HOST_PAGES, pageForHost, isMeetHost, isClipsHost, isChatHost } = createHostPages(productDomains)

export const isPrimaryBuild = ({ primary, alternate, tasksOrigin }: ProductDomains) =>
  !!primary && (!alternate || withoutLastSlashes(tasksOrigin) === `https://tasks.${primary}`)

/** Where people sign in for all hosts. */
export const isCentralSignInHost = () =>
  isPrimaryBuild(productDomains) && window.location.hostname.toLowerCase() === `login.${productDomains.primary}`

/** The page of the host that this tab is at, or an empty text. */
export const currentHostPage = () => pageForHost(window.location.hostname)

/** Whether the address names the page that its host shows anyway. */
export const isHostDefaultPath = (page: string, path: string, hostPage: string) => {
  const name = page.trim().toLowerCase()
  return !!name && name === hostPage.trim().toLowerCase() && withoutLastSlashes(path).toLowerCase() === `/${name}`
}

/** The workspace that a link into a product page names. */
export function workspaceIdFromQuery({ search }: Pick<Location, 'search'>) {
  const query = new URLSearchParams(search)
  return (query.get('workspace') ?? query.get('workspace_id') ?? '').trim()
}
