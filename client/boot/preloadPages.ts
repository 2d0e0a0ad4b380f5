import { isOtherAppUrl } from '#client/core/navigation/appAddresses.ts'
import { preloadPage } from '#client/core/navigation/pageRegistry.ts'
import { savesData } from '#client/core/navigation/savesData.ts'

declare global {
  interface WindowEventMap {
    /** One of the main pages has shown its data: what the person may want next can load now. */
    'ririda:mobile-route-ready': Event
  }
}

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** Loads the page of a link as soon as the pointer, the focus or a finger reaches it. */
export function preloadLinkedPages(startPage: () => string) {
  const connected = new Set<string>()

  function follow({ type, target }: Event) {
    if (type === 'pointerover' && savesData()) return
    const link = target instanceof Element ? target.closest<HTMLAnchorElement>('a[href]') : null
    if (!link || !URL.canParse(link.href)) return
    const { origin, pathname } = new URL(link.href)
    if (origin === window.location.origin) return void preloadPage(pathname === '/' ? startPage() : pathname)
    if (connected.has(origin) || !isOtherAppUrl(link.href)) return
    connected.add(origin)
    document.head.append(Object.assign(document.createElement('link'), { rel: 'preconnect', href: origin }))
  }
  for (const type of ['pointerover', 'focusin', 'touchstart'])
    document.addEventListener(type, follow, { capture: true, passive: true })
}

/** On a phone the main pages follow one another as soon as the first one is there. Answers how to stop. */
export function preloadMainPages() {
  const connections = new AbortController()
  const { signal } = connections
  const mayGoOn = () => !signal.aborted && !document.hidden && !savesData()
  let hasStarted = false

  async function start() {
    if (hasStarted || !mayGoOn() || !matchMedia('(max-width: 767px)').matches) return
    hasStarted = true
    await wait(150)
    for (const page of ['MyTasks', 'Inbox', 'Chat', 'HomeMore', 'Home']) {
      if (!mayGoOn()) return
      await preloadPage(page)
      await wait(50)
    }
  }
  window.addEventListener('ririda:mobile-route-ready', () => void start(), { signal })
  return () => connections.abort()
}
