import type { AnyRecord } from '#client/core/data/changes.ts'
import { isKept } from '#client/core/data/entityRestClient.ts'
import { createReadStore } from '#client/core/http/readStore.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import type { Kind } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'

/** Where lists outlast the page, as it has last shown them. */
export interface DeviceLists {
  keeps: (entity: Kind) => boolean
  get: (key: string) => Promise<Page<AnyRecord> | undefined>
  put: (key: string, page: Page<AnyRecord>) => void
}

const LIFETIME_MS = 7 * 24 * 3_600_000

const store = createReadStore('ririda-lists')
registerAccountCleanup(({ accountId }) => store.drop(accountId, () => true))

/** What a person has read lately, for when there is no connection. The server's answer always goes before it. */
export const deviceLists: DeviceLists = {
  keeps: entity => isKept(entity) || entity === 'Task' || entity === 'WorkspaceApp', // the last decides about access

  async get(key) {
    const kept = await store.get(getAccountId(), key)
    return kept && kept.expiresAt > Date.now() ? (kept.value as Page<AnyRecord>) : undefined
  },

  put(key, value) {
    const now = Date.now()
    if (getAccountId()) void store.put(getAccountId(), key, { value, storedAt: now, expiresAt: now + LIFETIME_MS })
  },
}
