import { appKeyForPath, appPageUrl } from '#client/core/navigation/appAddresses.ts'
import { currentHostPage } from '#client/core/navigation/productHosts.ts'
import { tabStorage } from '#client/core/session/deviceStorage.ts'
import { APP_CATALOGUE } from '#common/access/apps.ts'

const APP_RECOVERY_KEY = 'ririda:app-recovery:v1'
const LIFETIME_MS = 12 * 3_600_000

/** Whose app it is: another person or workspace in the same tab begins anew. */
interface Visitor {
  accountId: string
  workspaceId: string
}

interface RememberedApp extends Visitor {
  appId: string
  origin: string
  at: number
}

/** Notes in which app the person is, so that a page that leads nowhere can lead back. */
export function rememberCurrentApp(page: string, { accountId, workspaceId }: Visitor, now = Date.now()) {
  const { pathname, origin } = window.location
  const appId = appKeyForPath(pathname === '/' ? currentHostPage() || page : page)
  if (!accountId || !appId) return
  const app: RememberedApp = { appId, origin, accountId, workspaceId, at: now }
  tabStorage.set(APP_RECOVERY_KEY, JSON.stringify(app))
}

function readRememberedApp({ accountId, workspaceId }: Visitor, now: number) {
  try {
    const app: RememberedApp = JSON.parse(tabStorage.get(APP_RECOVERY_KEY) ?? '{}')
    const isOwn = app.accountId === accountId && app.workspaceId === workspaceId
    const age = now - app.at
    return isOwn && app.origin === window.location.origin && age >= 0 && age <= LIFETIME_MS ? app.appId : ''
  } catch {
    return ''
  }
}

const findApp = (key: string) => APP_CATALOGUE.find(({ id }) => id === (key === 'workspace' ? 'home' : key))

/** The app that the person is in, or was in last, and how to get back there. */
export function resolveCurrentApp(visitor: Visitor, now = Date.now()) {
  const remembered = visitor.accountId && readRememberedApp(visitor, now)
  const key =
    appKeyForPath(window.location.pathname) ||
    (findApp(remembered) ? remembered : '') ||
    appKeyForPath(currentHostPage()) ||
    'workspace'
  const { page, label, labelFa, labelTr } = findApp(key) ?? findApp('workspace')!
  const address = appPageUrl(key, page)
  const href = key !== 'workspace' ? address : address.startsWith('/') ? '/' : `${new URL(address).origin}/`
  return { appId: key, page, href, label, labelFa, labelTr }
}
