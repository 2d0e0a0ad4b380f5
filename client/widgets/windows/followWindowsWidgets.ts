import {
  WIDGET_KINDS,
  type WidgetKind,
  type WidgetSnapshot,
  writeSnapshot,
} from '#client/core/native/widgetSnapshot.ts'
import { cardData, destinations, readCard, type Verb } from '#client/widgets/windows/cardData.ts'
import { backdrop, badge } from '#client/widgets/windows/paintArtwork.ts'

const CACHE_NAME = 'ririda-widget-snapshot-v1'
const SNAPSHOT_PATH = '/widgets/windows/_snapshot'
const TEMPLATE_PATH = '/widgets/windows/card.json'
const REFRESH_INTERVAL_MS = 1_800_000

interface Widget {
  definition: { tag: string }
}

/** The service worker, where the system has a widgets board. The types of browsers do not know of it yet. */
export interface WidgetScope {
  addEventListener: (name: string, listener: (event: Event) => void) => void
  location: { origin: string }
  navigator: { language: string }
  caches: CacheStorage
  clients: { openWindow: (address: string) => Promise<unknown> }
  registration: object
  widgets?: {
    matchAll: (filter: { installed: boolean }) => Promise<Widget[]>
    updateByTag: (tag: string, content: { template: string; data: string }) => Promise<void>
  }
}

interface PeriodicSync {
  register: (tag: string, options: { minInterval: number }) => Promise<void>
  unregister: (tag: string) => Promise<void>
}

interface WidgetEvent {
  waitUntil: (work: Promise<unknown>) => void
  widget: Widget
  action: string
  tag: string
}

interface WidgetMessage extends Pick<WidgetEvent, 'waitUntil'> {
  data?: { type?: string; method?: string; snapshot?: WidgetSnapshot | null }
  source: { type?: string; frameType?: string; url?: string } | null
  ports: readonly { postMessage: (answer: object) => void }[]
}

const tagOf = (kind: WidgetKind) => `ririda-${kind}`
const kindOf = ({ definition: { tag } }: Widget) => WIDGET_KINDS.find(kind => tagOf(kind) === tag)

/** Draws the widgets that the person has put on the widgets board of Windows, and answers the page about them. */
export function followWindowsWidgets(worker: WidgetScope) {
  const { origin } = worker.location
  const periodicSync = (worker.registration as { periodicSync?: PeriodicSync }).periodicSync
  const openCache = () => worker.caches.open(CACHE_NAME)

  // One after the other: else a late drawing would show again what has been cleared meanwhile.
  let last: Promise<unknown> = Promise.resolve()
  function inTurn<Result>(work: () => Promise<Result>) {
    const done = last.then(work)
    last = done.catch(() => {})
    return done
  }

  async function placedKinds() {
    const widgets = (await worker.widgets?.matchAll({ installed: true })) ?? []
    return widgets.map(kindOf).filter(kind => kind !== undefined)
  }

  async function readTemplate() {
    const cache = await openCache()
    const known = await cache.match(TEMPLATE_PATH)
    if (known) return known.text()
    const answer = await fetch(TEMPLATE_PATH).catch(() => null)
    if (!answer?.ok) return null
    await cache.put(TEMPLATE_PATH, answer.clone())
    return answer.text()
  }

  async function render(kinds: WidgetKind[]) {
    if (!kinds.length) return
    const stored = await (await openCache()).match(SNAPSHOT_PATH)
    const snapshot = stored ? ((await stored.json()) as WidgetSnapshot) : null
    const template = await readTemplate()
    if (!template) return // the widgets stay as they are
    const appearance = snapshot?.appearance ?? null
    const surroundings = { now: Date.now(), language: worker.navigator.language, origin }
    const draw = async (kind: WidgetKind) => {
      const card = readCard(kind, snapshot, surroundings)
      const icons = kind === 'quick' ? card.actions.map(({ icon }) => badge(icon, appearance)) : []
      const art = {
        badge: await badge(kind, appearance),
        backdrop: await backdrop(kind, appearance, card.isRtl),
        icons: await Promise.all(icons),
      }
      const data = JSON.stringify(cardData(kind, card, art, origin))
      await worker.widgets?.updateByTag(tagOf(kind), { template, data })
    }
    await Promise.allSettled(kinds.map(draw))
  }

  async function store(snapshot: WidgetSnapshot | null | undefined) {
    const cache = await openCache()
    if (snapshot) {
      const headers = { 'content-type': 'application/json' }
      await cache.put(SNAPSHOT_PATH, new Response(writeSnapshot(snapshot), { headers }))
    } else await cache.delete(SNAPSHOT_PATH)
    await render(await placedKinds())
  }

  /** Only a page of the application itself may say what the widgets show. */
  function isOwnPage(source: WidgetMessage['source']) {
    return source?.type === 'window' && source.frameType !== 'nested' && new URL(source.url ?? '').origin === origin
  }

  async function answer({ data, source, ports }: WidgetMessage) {
    const { method, snapshot } = data!
    try {
      if (!isOwnPage(source)) return ports[0]?.postMessage({ available: false })
      if (method === 'available') return ports[0]?.postMessage({ kinds: await placedKinds() })
      if (method !== 'write' || (snapshot && !writeSnapshot(snapshot))) return
      await store(snapshot)
      ports[0]?.postMessage({})
    } catch {
      ports[0]?.postMessage({ available: false })
    }
  }

  const listen = <Detail>(name: string, hear: (event: Detail) => void) =>
    worker.addEventListener(name, event => hear(event as Event & Detail))
  const on = (name: string, work: (event: WidgetEvent) => Promise<unknown>) =>
    listen(name, (event: WidgetEvent) => event.waitUntil(inTurn(() => work(event))))

  listen('message', (event: WidgetMessage) => {
    if (event.data?.type === 'RIRIDA_WIDGETS') event.waitUntil(inTurn(() => answer(event)))
  })
  if (!worker.widgets) return

  on('activate', async () => {
    await (await openCache()).delete(TEMPLATE_PATH) // the new build may have another
    await render(await placedKinds())
  })
  on('widgetinstall', async ({ widget }) => {
    const kind = kindOf(widget)
    if (!kind) return
    await periodicSync?.register(tagOf(kind), { minInterval: REFRESH_INTERVAL_MS }).catch(() => {})
    await render([kind])
  })
  on('widgetresume', async ({ widget }) => {
    const kind = kindOf(widget)
    if (kind) await render([kind])
  })
  on('periodicsync', async ({ tag }) => {
    await render((await placedKinds()).filter(kind => tagOf(kind) === tag))
  })
  on('widgetuninstall', async ({ widget }) => {
    const kind = kindOf(widget)
    if (!kind) return
    await periodicSync?.unregister(tagOf(kind)).catch(() => {})
    const left = (await placedKinds()).filter(each => each !== kind) // some systems still list the one that goes
    if (!left.length) await worker.caches.delete(CACHE_NAME)
  })
  // At once: the browser opens a window only right after the click.
  listen('widgetclick', (event: WidgetEvent) => {
    if (Object.hasOwn(destinations, event.action))
      event.waitUntil(worker.clients.openWindow(origin + destinations[event.action as Verb]))
  })
}
