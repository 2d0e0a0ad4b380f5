import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { navigateToAppLink } from '#client/core/navigation/deepLinks.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { CREATED_HEADER, INCOMING_SHARE_PATH, INCOMING_SHARES_CACHE, isShareExpired } from '#common/shares/incoming.ts'

declare global {
  interface WindowEventMap {
    /** What waits for the person has changed. */
    'ririda:incoming-shares': CustomEvent<undefined>
  }
}

/** What somebody has shared from another application, and has not yet said where it is to go. */
export interface IncomingShare {
  id: string
  source: 'web'
  text: string
  files: File[]
}

const REVIEW_LOCK = 'ririda-incoming-share-review'
const pending = new Map<string, IncomingShare>()

export const pendingIncomingShares = () => [...pending.values()]

async function readShare(id: string, stored: Response): Promise<IncomingShare> {
  const form = await stored.formData()
  const texts = ['title', 'text', 'url']
    .map(field => form.get(field))
    .filter((text): text is string => typeof text === 'string' && !!text)
  return { id, source: 'web', text: texts.join('\n'), files: form.getAll('files').filter(file => file instanceof File) }
}

async function scan() {
  if (!('caches' in window) || !(await caches.has(INCOMING_SHARES_CACHE))) return
  const cache = await caches.open(INCOMING_SHARES_CACHE)
  let isAnyNew = false
  for (const key of await cache.keys()) {
    const id = decodeURIComponent(new URL(key.url).pathname.slice(INCOMING_SHARE_PATH.length))
    const stored = await cache.match(key)
    if (!stored || pending.has(id)) continue
    if (isShareExpired(stored.headers.get(CREATED_HEADER), Date.now())) {
      await cache.delete(key)
      continue
    }
    pending.set(id, await readShare(id, stored))
    isAnyNew = true
  }
  if (!isAnyNew) return
  if (!/^\/chat\/?$/i.test(location.pathname)) navigateToAppLink('ririda://app/Chat?incomingShare=1')
  dispatchAppEvent('ririda:incoming-shares', undefined)
}

/** Lets the other tabs have the next share, once nothing waits here any more. */
let release: (() => void) | undefined

/** Only one tab of the browser asks the person about a share. */
async function scanAlone() {
  if (release || !navigator.locks) return scan()
  await new Promise<void>((resolve, reject) => {
    const review = async (lock: Lock | null) => {
      if (!lock) return resolve()
      await scan()
      resolve()
      if (!pending.size) return
      await new Promise<void>(done => (release = done))
      release = undefined
    }
    navigator.locks.request(REVIEW_LOCK, { ifAvailable: true }, review).catch(reject)
  })
}

let refreshing: Promise<IncomingShare[]> | undefined

/** Looks for new shares, and answers all that wait. */
export const refreshIncomingShares = () =>
  (refreshing ??= scanAlone()
    .then(pendingIncomingShares)
    .finally(() => (refreshing = undefined)))

/** The files of a share, to be sent. */
export const readIncomingShareFiles = ({ files }: IncomingShare) => Promise.resolve(files)

/** The person has decided about a share, and the device forgets it. */
export async function acknowledgeIncomingShare({ id }: IncomingShare) {
  const cache = await caches.open(INCOMING_SHARES_CACHE)
  await cache.delete(INCOMING_SHARE_PATH + encodeURIComponent(id))
  pending.delete(id)
  if (!pending.size) release?.()
  dispatchAppEvent('ririda:incoming-shares', undefined)
}

/** What one person has shared, the next one at this device does not find. */
registerAccountCleanup(async () => {
  pending.clear()
  release?.()
  if ('caches' in window) await caches.delete(INCOMING_SHARES_CACHE)
})

/** Looks for shares now, and whenever the person comes back to the page. */
export function installIncomingShares() {
  const refresh = () => {
    if (!document.hidden)
      refreshIncomingShares().catch((error: unknown) => console.warn('Incoming share unavailable', error))
  }
  window.addEventListener('focus', refresh)
  document.addEventListener('visibilitychange', refresh)
  refresh()
}
