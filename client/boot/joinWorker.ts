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
    await keepFiles(`ririda-shell-${build}`, texts!)
  } catch (error) {
    console.warn('The application will not open without a connection', error)
  }
}

/**
 * The first visit's files pass the worker by, because it comes later than the page. The browser still has them. And whoever
 * has changed the language starts in it the next time, maybe offline: then the same files are needed with its texts.
 */
async function keepFiles(cacheName: string, first: string) {
  const isFirstVisit = !navigator.serviceWorker.controller
  await navigator.serviceWorker.ready
  const cache = await caches.open(cacheName)
  const keep = async (address: string) => {
    if (!(await cache.match(address))) await cache.add(address)
  }
  const inOwnLanguage = (address: string) =>
    address.replace(/\/assets\/(en|fa|tr)\/(?=.+\.js$)/, `/assets/${languageStore.getSnapshot().language}/`)

  /** Not what `keep` has asked for: without a connection that would go on for ever. */
  const filesIn = (entries: PerformanceEntryList) =>
    (entries as PerformanceResourceTiming[]).flatMap(({ name, initiatorType }) =>
      initiatorType !== 'fetch' && name.startsWith(`${location.origin}/assets/`) ? name : [],
    )

  const follow = (list: PerformanceObserverEntryList) => {
    const wanted = filesIn(list.getEntries()).flatMap(name => [
      ...(isFirstVisit ? [name] : []),
      ...[inOwnLanguage(name)].filter(own => own !== name),
    ])
    void Promise.allSettled(wanted.map(keep))
  }
  new PerformanceObserver(follow).observe({ type: 'resource', buffered: true })

  let kept = first
  const keepAll = async () => {
    const { language } = languageStore.getSnapshot()
    if (language === kept) return
    kept = language
    // The worker may still be storing what has just been loaded.
    const files = [...(await cache.keys()).map(({ url }) => url), ...filesIn(performance.getEntriesByType('resource'))]
    for (const file of new Set(files.map(inOwnLanguage))) await keep(file).catch(() => {}) // the worker has others instead
  }
  languageStore.subscribe(() => void keepAll())
  await keepAll()
}
