import { createListeners } from '#client/core/createListeners.ts'
import { readIds } from '#client/core/device/usePreference.ts'
import { tabStorage } from '#client/core/session/deviceStorage.ts'
import { pagesWithoutTabs } from '#client/shell/simple/pagesWithoutTabs.ts'
import { LAUNCHER_APPS, type LauncherApp } from '#client/ui/frame/launcherApps.ts'

// In the simple view every app that somebody opens becomes a tab, which remembers where they were in it.

interface AppTabs {
  /** Of whom and where, in this tab of the browser. */
  key: string
  /** The ids of the open apps, also of those that are closed to the person for now. */
  order: readonly string[]
  /** The last address in each, as `Documents?folder=7`. A reload forgets them. */
  routes: Readonly<Record<string, string>>
}

const listeners = createListeners()
let open: AppTabs = { key: '', order: [], routes: {} }

function readOrder(key: string) {
  try {
    return readIds(JSON.parse(tabStorage.get(key) ?? '[]'))
  } catch {
    return []
  }
}

export const followAppTabs = listeners.subscribe

export const tabsKey = (account: string, workspace: string | undefined) =>
  workspace ? `ririda:simple-app-tabs:${account}:${workspace}` : ''

export function readAppTabs(key: string) {
  if (key !== open.key) open = { key, order: key ? readOrder(key) : [], routes: {} }
  return open
}

function change(next: Partial<AppTabs>) {
  open = { ...open, ...next }
  if (next.order) tabStorage.set(open.key, JSON.stringify(next.order))
  listeners.tell()
}

/** The person is in this app, at this address. */
export function noteAppVisit(id: string, route: string) {
  const isNew = !open.order.includes(id)
  const isElsewhere = !!route && open.routes[id] !== route
  if (isNew || isElsewhere)
    change({
      ...(isNew && { order: [...open.order, id] }),
      ...(isElsewhere && { routes: { ...open.routes, [id]: route } }),
    })
}

/** Puts a tab where another one is. */
export function moveAppTab(id: string, target: string) {
  const to = open.order.indexOf(target)
  if (id === target || to < 0 || !open.order.includes(id)) return
  change({ order: open.order.filter(each => each !== id).toSpliced(to, 0, id) })
}

export function forgetAppTab(id: string) {
  const { [id]: _, ...routes } = open.routes
  change({ order: open.order.filter(each => each !== id), routes })
}

/** Where an app leads whose tab is open, or nothing. */
export const routeOfTab = (id: string) => (open.order.includes(id) ? open.routes[id] : undefined)

/** The app that has a page among its own. Where one lies within another, as the forms in the office, it is the smaller one. */
export function findAppOfPage(page: string, search = ''): LauncherApp | undefined {
  if (pagesWithoutTabs.includes(page)) return
  const isForms = page === 'OfficeAutomation' && new URLSearchParams(search).get('tab') === 'forms'
  return LAUNCHER_APPS.filter(app => app.activePages.includes(isForms ? 'Forms' : page)).toSorted(
    (one, other) => one.activePages.length - other.activePages.length,
  )[0]
}
