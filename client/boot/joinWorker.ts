import { followWorker } from '#client/core/notifications/followWorker.ts'
import { installIncomingShares } from '#client/core/shares/incomingShares.ts'
import { languageStore } from '#client/core/text/languageStore.ts'

/** Lets the page work together with the service worker. */
export function joinWorker() {
  followWorker()
  installIncomingShares()
  return registerWorker()
}

/**
 * Has the browser install the service worker of this page's build: from then on the application opens without a connection.
 * In development there is none.
 */
async function registerWorker() {
  const { build, texts } = document.documentElement.dataset
  if (!build || !('serviceWorker' in navigator)) return
  try {
    const address = `/service-worker.js?build=${build}&language=${texts}`
    const registration = await navigator.serviceWorker.register(address, { updateViaCache: 'none' })
    registration.waiting?.postMessage({ type: 'RIRIDA_ACTIVATE_UPDATE' })
    const cacheName = `ririda-shell-${build}`
    followLanguage(cacheName, texts!)
    if (!navigator.serviceWorker.controller) await keepOwnFiles(cacheName)
  } catch (error) {
    console.warn('The application will not open without a connection', error)
  }
}

/** The first visit's files pass the worker by, because it comes later than the page. The browser still has them. */
async function keepOwnFiles(cacheName: string) {
  await navigator.serviceWorker.ready
  const cache = await caches.open(cacheName)
  const keep = async ({ name }: PerformanceEntry) => {
    if (name.startsWith(`${location.origin}/assets/`) && !(await cache.match(name))) await cache.add(name)
  }
  const follow = (list: PerformanceObserverEntryList) => void Promise.allSettled(list.getEntries().map(keep))
  new PerformanceObserver(follow).observe({ type: 'resource', buffered: true })
}

/** The next start asks for the same files with the texts of another language, once somebody has chosen it: maybe offline. */
function followLanguage(cacheName: string, first: string) {
  let kept = first
  const keepOthers = async () => {
    const { language } = languageStore.getSnapshot()
    if (language === kept) return
    kept = language
    await navigator.serviceWorker.ready
    const cache = await caches.open(cacheName)
    const known = new Set((await cache.keys()).map(({ url }) => url))
    for (const url of known) {
      const other = url.replace(/\/assets\/(en|fa|tr)\/(?=.+\.js$)/, `/assets/${language}/`)
      if (!known.has(other)) await cache.add(other)
    }
  }
  const follow = () => void keepOthers().catch(() => (kept = first)) // the next change tries again
  languageStore.subscribe(follow)
  follow()
}
