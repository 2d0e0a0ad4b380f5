import { worker } from '#client/boot/worker/scope.ts'
import { languages } from '#common/core/text/language.ts'

/** Which build this worker stands for, and whose texts its scripts bring along: its page has put both into the address. */
const { searchParams } = new URL(worker.location.href)
const BUILD_ID = searchParams.get('build') ?? 'legacy'
const LANGUAGE = searchParams.get('language') ?? 'en'
const SHELL_PREFIX = 'ririda-shell-'
const CACHE_NAME = SHELL_PREFIX + BUILD_ID

/** Every one of them has to exist: else the worker is never installed. */
const APP_SHELL = [
  '/',
  '/index.html',
  '/asset-manifest.json',
  '/manifest.json',
  '/favicon.ico',
  '/branding/ririda-favicon.svg',
  '/branding/ririda-favicon-16.png',
  '/branding/ririda-favicon-32.png',
  '/branding/ririda-icon-180.png?v=12',
  '/branding/ririda-icon-192.png?v=12',
  '/branding/ririda-icon-512.png?v=12',
  '/branding/ririda-icon-maskable-512.png?v=12',
  ...['tasks', 'chat', 'automations'].map(name => `/branding/ririda-shortcut-${name}-192.png?v=8c9153540671`),
  '/branding/ririda-symbol-square.svg',
  '/branding/ririda-symbol-monochrome-navy.svg',
]

/** The server's own paths: what lies there belongs to people, and none of it is kept here. */
const serverPaths = /^\/(api|socket\.io|uploads)\//

const fontFile = /\.(woff2?|ttf|otf)$/i

interface ManifestEntry {
  file?: string
  css?: string[]
  assets?: string[]
  imports?: string[]
}

/** The files without which the application does not start. The others are kept when a page has asked for them. */
async function getBuildAssetPaths() {
  let manifest: Record<string, ManifestEntry | undefined>
  try {
    const answer = await fetch('/asset-manifest.json', { cache: 'no-store' })
    if (!answer.ok) return []
    manifest = await answer.json()
  } catch {
    return []
  }
  const visited = new Set<string>()
  const paths = new Set<string>()
  function visit(key: string) {
    const entry = manifest[key]
    if (!entry || visited.has(key)) return
    visited.add(key)
    for (const path of [entry.file, ...(entry.css ?? []), ...(entry.assets ?? [])])
      if (path && !fontFile.test(path)) paths.add(`/${path.replace(/^\/+/, '')}`)
    entry.imports?.forEach(visit)
  }
  visit('index.html')
  return [...paths].map(path => path.replace('/assets/en/', `/assets/${LANGUAGE}/`))
}

/** The server marks what stands in for a missing script with no-store. */
const isReusableAsset = (response: Response | undefined) =>
  !!response?.ok && !/\bno-store\b/i.test(response.headers.get('cache-control') ?? '')

/** Keeps all that the application needs to start without a connection. */
export async function keepShell() {
  const cache = await caches.open(CACHE_NAME)
  await cache.addAll(APP_SHELL)
  const paths = await getBuildAssetPaths()
  const keep = async (path: string) => {
    const response = await fetch(path)
    if (isReusableAsset(response)) await cache.put(path, response)
  }
  // A few at a time: the page is loading too.
  for (let start = 0; start < paths.length; start += 4)
    await Promise.allSettled(paths.slice(start, start + 4).map(keep))
}

const isAnyWindowOpen = async () =>
  (await worker.clients.matchAll({ type: 'window', includeUncontrolled: true })).length > 0

/** Lets the files of earlier builds go, unless a tab is open that may still run one of them. */
export async function dropEarlierBuilds(isOpen = isAnyWindowOpen()) {
  if ((await isOpen) || worker.registration.installing) return
  const names = await caches.keys()
  const earlier = names.filter(name => name.startsWith(SHELL_PREFIX) && name !== CACHE_NAME)
  await Promise.all(earlier.map(name => caches.delete(name)))
}

async function safeCacheMatch(request: Request | string, { inEarlierBuilds = false } = {}) {
  try {
    const cache = await caches.open(CACHE_NAME)
    return (await cache.match(request)) ?? (inEarlierBuilds ? await caches.match(request) : undefined)
  } catch {
    return undefined // the browser may forbid storage, and the network is still there
  }
}

/** Somebody has just changed the language: a page that says some things in another one is better than none. */
async function findInOtherLanguage(pathname: string) {
  if (!/^\/assets\/(en|fa|tr)\/.+\.js$/.test(pathname)) return
  for (const language of languages) {
    const known = await safeCacheMatch(pathname.replace(/^\/assets\/(en|fa|tr)\//, `/assets/${language}/`))
    // Without the address of the other, from which it would load its neighbours a second time. And it is only a makeshift.
    if (known)
      return new Response(known.body, { headers: { 'content-type': 'text/javascript', 'cache-control': 'no-store' } })
  }
}

const offlineResponse = () =>
  new Response(null, { status: 503, statusText: 'Offline', headers: { 'cache-control': 'no-store' } })

/** What this worker answers to a page, or nothing where the browser asks the server by itself. */
export function answerFromShell(event: FetchEvent): Promise<Response> | undefined {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  if (request.method !== 'GET' || origin !== worker.location.origin || serverPaths.test(pathname)) return

  function keep(key: Request | string, response: Response) {
    const copy = response.clone()
    const store = async () => (await caches.open(CACHE_NAME)).put(key, copy)
    event.waitUntil(store().catch(() => {}))
  }

  async function openPage() {
    const isOpen = isAnyWindowOpen() // this one not counted
    const response = await fetch(request).catch(offlineResponse)
    // The proxy before a server says so while that is gone, and the page can wait for it.
    // Never the page of an earlier build: the server would not understand it any more.
    if ([502, 503, 504].includes(response.status)) return (await safeCacheMatch('/index.html')) ?? response
    const isPage = response.ok && response.headers.get('content-type')?.startsWith('text/html')
    if (isPage) keep('/index.html', response)
    if (isPage) event.waitUntil(dropEarlierBuilds(isOpen).catch(() => {}))
    return response
  }

  async function readManifest() {
    try {
      return await fetch(request, { cache: 'no-store' })
    } catch {
      return (await safeCacheMatch(request)) ?? offlineResponse()
    }
  }

  /** Their names say what is in them, so a tab of an earlier build finds its own. */
  async function loadAsset() {
    const known = request.cache === 'reload' ? undefined : await safeCacheMatch(request, { inEarlierBuilds: true })
    if (known && isReusableAsset(known)) return known
    try {
      const response = await fetch(request)
      if (isReusableAsset(response)) keep(request, response)
      return response
    } catch {
      return (await findInOtherLanguage(pathname)) ?? offlineResponse()
    }
  }

  async function loadOther() {
    try {
      return (await safeCacheMatch(request)) ?? (await fetch(request))
    } catch {
      return offlineResponse()
    }
  }

  if (request.mode === 'navigate') return openPage()
  if (pathname === '/asset-manifest.json') return readManifest()
  return pathname.startsWith('/assets/') ? loadAsset() : loadOther()
}
