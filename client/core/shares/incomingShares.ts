import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { phonePlatform, shellPlugin } from '#client/core/native/shell.ts'
import { navigateToAppLink } from '#client/core/navigation/deepLinks.ts'
import { mayLeavePage } from '#client/core/navigation/leaving.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import {
  incomingShareBridge,
  type NativeShare,
  readNativeFiles,
  type ShareBridge,
} from '#client/core/shares/shareBridge.ts'
import { CREATED_HEADER, INCOMING_SHARE_PATH, INCOMING_SHARES_CACHE, isShareExpired } from '#common/shares/incoming.ts'

declare global {
  interface WindowEventMap {
    /** What waits for the person has changed. */
    'ririda:incoming-shares': CustomEvent<undefined>
  }
}

/** What somebody has shared from another application, and has not yet said where it is to go. */
export type IncomingShare =
  | { source: 'web'; id: string; text: string; files: File[] }
  | (NativeShare & { source: 'native' })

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

/** What a browser has received waits in a cache. */
async function* readCache() {
  if (!('caches' in window) || !(await caches.has(INCOMING_SHARES_CACHE))) return
  const cache = await caches.open(INCOMING_SHARES_CACHE)
  for (const key of await cache.keys()) {
    const id = decodeURIComponent(new URL(key.url).pathname.slice(INCOMING_SHARE_PATH.length))
    const stored = await cache.match(key)
    if (!stored || pending.has(id)) continue
    if (isShareExpired(stored.headers.get(CREATED_HEADER), Date.now())) {
      await cache.delete(key)
      continue
    }
    yield await readShare(id, stored)
  }
}

async function* readShell(bridge: ShareBridge) {
  for (const share of (await bridge.list({})).shares) yield { ...share, source: 'native' } as const
}

async function scan() {
  const bridge = incomingShareBridge()
  let isAnyNew = false
  for await (const share of bridge ? readShell(bridge) : readCache()) {
    if (pending.has(share.id)) continue
    pending.set(share.id, share)
    isAnyNew = true
  }
  if (!isAnyNew) return
  if (!/^\/chat\/?$/i.test(location.pathname) && (await mayLeavePage()))
    navigateToAppLink('ririda://app/Chat?incomingShare=1', { isAsked: true })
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
export const readIncomingShareFiles = async (share: IncomingShare) =>
  share.source === 'web' ? share.files : readNativeFiles(share, incomingShareBridge()!)

/** The person has decided about a share, and the device forgets it. */
export async function acknowledgeIncomingShare({ id, source }: IncomingShare) {
  if (source === 'native') await incomingShareBridge()!.acknowledge({ id })
  else await (await caches.open(INCOMING_SHARES_CACHE)).delete(INCOMING_SHARE_PATH + encodeURIComponent(id))
  pending.delete(id)
  if (!pending.size) release?.()
  dispatchAppEvent('ririda:incoming-shares', undefined)
}

/** What one person has shared, the next one at this device does not find. */
registerAccountCleanup(
  async ({ mayReturn }) => {
    if (mayReturn) return
    const left = pendingIncomingShares()
    pending.clear()
    release?.()
    if ('caches' in window) await caches.delete(INCOMING_SHARES_CACHE)
    for (const { id, source } of left) if (source === 'native') await incomingShareBridge()?.acknowledge({ id })
  },
  { isLate: true },
)

/** Looks for shares now, and whenever the person comes back to the page. */
export function installIncomingShares() {
  const plugin = shellPlugin('RiridaIncomingShares')
  if (phonePlatform() && !plugin) return // an older shell
  const refresh = () => {
    if (!document.hidden)
      refreshIncomingShares().catch((error: unknown) => console.warn('Incoming share unavailable', error))
  }
  void plugin?.on('changed', refresh)
  window.addEventListener('focus', refresh)
  document.addEventListener('visibilitychange', refresh)
  refresh()
}
