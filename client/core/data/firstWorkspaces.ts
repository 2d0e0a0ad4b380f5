import { request } from '#client/core/http/httpClient.ts'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What has changed since then the server tells in any case: see `connectRealtime`. */
const RECENT_MS = 1000

let first: { token: string; start: number; answer: Promise<RecordOf<'Workspace'>[]> } | undefined

/** Most pages show nothing without them: they come while the code of the first page is still on its way. */
export function askForWorkspaces() {
  first = { token: accessTokenStore.get(), start: performance.now(), answer: request('GET', '/workspaces') }
  first.answer.catch(() => {}) // whoever needs them asks again
}

/** What came of that, once, for whoever is still signed in. `onOld`: something may have changed since. */
export async function takeFirstWorkspaces(onOld?: () => void) {
  const asked = first
  first = undefined
  if (asked?.token !== accessTokenStore.get()) return
  const known = await asked.answer.catch(() => undefined)
  if (performance.now() - asked.start > RECENT_MS) onOld?.()
  return known
}
