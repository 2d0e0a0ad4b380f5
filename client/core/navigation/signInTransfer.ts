import { createAppAddresses } from '#client/core/navigation/appAddresses.ts'
import { textIn } from '#client/core/navigation/copy.ts'
import { isOneTimeToken } from '#client/core/navigation/linkPatterns.ts'
import {
  createHostPages,
  isPrimaryBuild,
  type PageLocation,
  type ProductDomains,
  productDomains,
} from '#client/core/navigation/productHosts.ts'
import { languages } from '#common/core/text/language.ts'

// Apps with hosts of their own share one sign-in. A host where nobody is signed in sends the person to the central one,
// and gets back a token in the fragment, which no server sees. The token is worth something only to the tab that has asked.

type Address = PageLocation & Pick<Location, 'href'>

/** What the sign-in page needs to know of the address that somebody wanted to open. */
const forwarded = [
  'invite',
  'workspace_invite',
  'reset',
  'email_signup',
  'email_entry',
  'workspace',
  'authPreview',
  'create_account',
]
const answered = ['invite', 'workspace_invite', 'reset', 'email_signup', 'authPreview', 'create_account']

export function createSignInTransfer(domains: ProductDomains) {
  const { primary } = domains
  const { isLocalOrUnknownHost } = createAppAddresses(domains)
  const { PRODUCT_HOST_PAGES, pageForHost, isChatHost } = createHostPages(domains)
  const centralOrigin = primary ? `https://login.${primary}` : ''

  const isProductOrigin = ({ protocol, hostname, port }: URL) =>
    protocol === 'https:' && !port && Object.hasOwn(PRODUCT_HOST_PAGES, hostname)

  /** Where people sign in for all hosts, or an empty text where each signs in its own. */
  function centralSignInUrl(location: Address = window.location) {
    const { hostname, origin, href } = location
    if (!centralOrigin || origin === centralOrigin || isLocalOrUnknownHost(hostname)) return ''
    const back = new URL(href)
    if (!isProductOrigin(back)) return ''
    back.hash = ''
    const address = new URL('/Sso', centralOrigin)
    address.searchParams.set('return', back.href)
    return address.href
  }

  /** The same with all that the sign-in page there has to know. */
  function signInTransferUrl(location: Address = window.location) {
    const central = isPrimaryBuild(domains) && centralSignInUrl(location)
    if (!central) return ''
    const address = new URL(central)
    const back = new URL(address.searchParams.get('return')!)
    const query = new URLSearchParams(location.search)
    for (const name of forwarded) if (query.has(name)) address.searchParams.set(name, query.get(name)!)
    const [, invitation] = /^\/invite\/([^/]+)\/?$/i.exec(location.pathname) ?? []
    if (invitation) {
      address.searchParams.set('invite', decodeURIComponent(invitation))
      back.pathname = '/'
    }
    if (location.pathname === '/WorkspaceEmail' || pageForHost(location.hostname) === 'WorkspaceEmail')
      address.pathname = '/WorkspaceEmail'
    if (isChatHost(location.hostname)) {
      address.pathname = '/Chat'
      const contact = query.get('contact') ?? ''
      if (/^@[a-z][\w.]{2,39}$/i.test(contact)) address.searchParams.set('contact', contact)
    }
    const hasFailed = query.get('ririda_sso_attempt') === '1'
    for (const name of [...answered, 'ririda_sso_attempt']) back.searchParams.delete(name)
    address.searchParams.set('return', back.href)
    const language = query.get('language') ?? document.documentElement.lang
    address.searchParams.set('language', languages.find(each => each === language) ?? 'en')
    if (hasFailed) {
      address.searchParams.set('authPreview', '1')
      address.searchParams.set('sso_error', textIn()('Sign-in transfer did not complete. Please sign in again.'))
    }
    return address.href
  }

  /** The address to come back to with a token, or an empty text for one that may not have any. */
  function handoffReturnUrl(address: string, token = '') {
    if (!URL.canParse(address)) return ''
    const back = new URL(address)
    const { username, password, pathname } = back
    if (!isProductOrigin(back) || username || password || /^\/sso\/*$/i.test(pathname)) return ''
    back.searchParams.set('ririda_sso_attempt', '1')
    setHandoffFragment(back, isOneTimeToken(token.trim()) ? token.trim() : '')
    return back.href
  }

  return { centralSignInUrl, signInTransferUrl, handoffReturnUrl }
}

/** The fragment of before comes along, and goes back to its place on arrival. */
export function setHandoffFragment(address: URL, token: string) {
  const earlier = /(^|[#&])ririda_sso=/.test(address.hash) ? '' : address.hash.slice(1)
  const kept = earlier && `&ririda_return_fragment=${encodeURIComponent(earlier)}`
  address.hash = token ? `ririda_sso=${token}${kept}` : earlier
}

export const { centralSignInUrl, signInTransferUrl, handoffReturnUrl } = createSignInTransfer(productDomains)
