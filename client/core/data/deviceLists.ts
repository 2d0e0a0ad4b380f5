import type { AnyRecord } from '#client/core/data/changes.ts'
import { isKept } from '#client/core/data/entityRestClient.ts'
import { createReadStore, type ReadStore } from '#client/core/http/readStore.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import type { Kind } from '#common/core/records.ts'
import type { Page, PageSearch } from '#common/core/search.ts'

type ListPage = Page<AnyRecord>

/** What opens a list again, `WorkspaceApp`, which decides about access, and what people look up on the way. */
const alsoKept: readonly Kind[] = ['Task', 'WorkspaceApp', 'InboxItem']

const LIFETIME_MS = 7 * 24 * 3_600_000
/** How long a list rests before it is stored, and for each row that much longer: long ones are more work. */
const REST_MS = 500
const REST_PER_ROW_MS = 1
/** What is stored in the same moment is less work, so each waits until the next such moment. */
const MOMENT_MS = 250

/** What a person has read lately, for when there is no connection. The server's answer always goes before it. */
export function createDeviceLists(store: ReadStore) {
  const resting = new Set<string>()
  registerAccountCleanup(({ accountId }) => store.drop(accountId, () => true))

  function keep(key: string, value?: ListPage) {
    resting.delete(key)
    const [accountId, now] = [getAccountId(), Date.now()]
    if (value && accountId) void store.put(accountId, key, { value, storedAt: now, expiresAt: now + LIFETIME_MS })
  }

  return {
    keeps: (entity: Kind) => isKept(entity) || alsoKept.includes(entity),

    async get(key: string) {
      const kept = await store.get(getAccountId(), key)
      return kept && kept.expiresAt > Date.now() ? (kept.value as ListPage) : undefined
    },

    /** The ids of the lists of a workspace whose tasks it has, or that were opened by themselves. */
    async findLists(workspaceId: string) {
      const keys = await store.keys(getAccountId())
      const found = keys.flatMap(key => {
        const [home, entity, { query }] = JSON.parse(key) as [string, Kind, PageSearch]
        return home === workspaceId ? [entity === 'List' ? query?.id : query?.list_id].flat() : []
      })
      return [...new Set(found)].filter(id => typeof id === 'string')
    },

    forgetWorkspaces: (isClosed: (id: string) => boolean) =>
      store.drop(getAccountId(), key => isClosed((JSON.parse(key) as [string])[0])),

    /** Forgets these lists, and all that holds one of their tasks. */
    async forgetLists(ids: readonly string[]) {
      const accountId = getAccountId()
      const closed = new Set<string>()
      const isIn = ({ id, list_id }: AnyRecord & { list_id?: unknown }) =>
        ids.some(each => each === id || each === list_id)
      for (const key of await store.keys(accountId)) {
        const kept = await store.get(accountId, key)
        if ((kept?.value as ListPage | undefined)?.rows.some(isIn)) closed.add(key)
      }
      await store.drop(accountId, key => closed.has(key))
    },

    /** Stores a list as it will be in a moment, if it is still there then. */
    keepSoon(key: string, getPage: () => ListPage | undefined) {
      if (resting.has(key)) return
      resting.add(key)
      const rows = getPage()?.rows.length ?? 0
      const now = performance.now()
      const rested = now + REST_MS + rows * REST_PER_ROW_MS
      setTimeout(() => keep(key, getPage()), Math.ceil(rested / MOMENT_MS) * MOMENT_MS - now)
    },
  }
}

export type DeviceLists = ReturnType<typeof createDeviceLists>

// Read only when the server can not be reached: then there is nothing else to wait for.
export const deviceLists = createDeviceLists(createReadStore('ririda-lists', 15_000))
