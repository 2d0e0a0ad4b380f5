import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { textIn } from '#client/core/navigation/copy.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'

declare global {
  interface WindowEventMap {
    'ririda:recent-items-changed': CustomEvent<{ item: RecentItem }>
  }
}

const RECENT_ITEMS_STORAGE_KEY = 'ririda:recent-items:v1'
export const RECENT_ITEMS_LIMIT = 20
export const RECENT_ITEMS_CHANGED_EVENT = 'ririda:recent-items-changed'

const types = ['TASK', 'SPACE', 'CHANNEL', 'DM', 'LIST', 'DOC'] as const

/** Something that the person has opened on this device. */
export interface RecentItem {
  type: (typeof types)[number]
  id: string
  title: string
  subtitle: string
  /** Where it is in the application. */
  href: string
  /** Empty when it belongs to none. */
  workspaceId: string
  openedAt: string
  avatarUrl: string
}

const text = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '')

/** What was stored or handed over as an item, or nothing if it is none. */
function normalizeRecentItem(value: unknown): RecentItem | null {
  const item = (value ?? {}) as Record<string, unknown>
  const type = types.find(each => each === text(item.type).toUpperCase())
  const address = text(item.href)
  const title = text(item.title)
  if (!type || !address || !title) return null
  const href = `/${address.replace(/^\/+/, '')}`
  return {
    type,
    id: text(item.id) || href,
    title,
    subtitle: text(item.subtitle),
    href,
    workspaceId: text(item.workspaceId),
    openedAt: text(item.openedAt) || new Date().toISOString(),
    avatarUrl: text(item.avatarUrl) || text(item.avatar_url),
  }
}

function readItems() {
  try {
    const stored: unknown = JSON.parse(deviceStorage.get(RECENT_ITEMS_STORAGE_KEY) ?? '[]')
    return Array.isArray(stored) ? stored.map(normalizeRecentItem).filter(item => item !== null) : []
  } catch {
    return []
  }
}

/** Newest first; with a workspace only what belongs to it, or to none. */
export const listRecentItems = (workspaceId = '') =>
  readItems().filter(item => !workspaceId || !item.workspaceId || item.workspaceId === workspaceId)

export function rememberRecentItem(value: unknown) {
  const item = normalizeRecentItem(value)
  if (!item) return readItems()
  const others = readItems().filter(({ type, id }) => type !== item.type || id !== item.id)
  const items = [item, ...others].slice(0, RECENT_ITEMS_LIMIT)
  deviceStorage.set(RECENT_ITEMS_STORAGE_KEY, JSON.stringify(items))
  dispatchAppEvent(RECENT_ITEMS_CHANGED_EVENT, { item })
  return items
}
registerAccountCleanup(() => deviceStorage.remove(RECENT_ITEMS_STORAGE_KEY))

/** What a visit to an address opens, if it is something to come back to. */
export function recentItemFromLocation(
  { pathname, search }: Pick<Location, 'pathname' | 'search'>,
  page: string,
  workspaceId: string,
) {
  const query = new URLSearchParams(search)
  const first = (...names: string[]) => names.map(name => query.get(name)).find(Boolean) ?? ''
  const t = textIn()
  const kinds: Record<string, [type: RecentItem['type'], id: string, title: string, subtitle: string] | undefined> = {
    Chat: ['CHANNEL', first('channel'), t('Chat channel'), t('Chat')],
    TaskPermalink: ['TASK', first('task_id', 'taskId', 'id'), t('Task'), t('Tasks')],
    MyTasks: ['TASK', first('task_id', 'taskId', 'id'), t('Task'), t('Tasks')],
    ListView: ['LIST', first('list_id'), t('List'), t('List view')],
    SpaceDetail: ['SPACE', first('space_id', 'id'), t('Space'), t('Workspace space')],
    Docs: ['DOC', first('doc_id', 'doc'), t('Doc'), t('Docs')],
  }
  const [type, id, title, subtitle] = kinds[page || pathname.split('/')[1]!] ?? []
  return pathname !== '/' && id ? { type, id, title, subtitle, href: pathname + search, workspaceId } : null
}
