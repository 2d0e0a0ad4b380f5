import type { Page } from 'playwright-core'

/**
 * Pages that a test has left, by who is signed in there. The next test goes on in them like in new ones, which would take
 * twice the processor's time: their browser has yet to read all scripts.
 */
const left = new Map<string, Page[]>()
const changed = new WeakSet<Page>()

/** What a test can do to a page that the next one would notice. */
const traces = [
  'addInitScript',
  'emulateMedia',
  'grantPermissions',
  'newCDPSession',
  'on',
  'route',
  'routeWebSocket',
  'setViewportSize',
]

/** A small file of the application's address, where nothing runs. */
const nowhere = '/manifest.json'

export const takeLeftPage = (key: string) => left.get(key)?.pop()

/** For a new page that others may take later. */
export function followTraces(page: Page) {
  for (const owner of [page, page.context()] as unknown as Record<string, (...input: unknown[]) => unknown>[])
    for (const name of traces) {
      const { [name]: act } = owner
      if (!act) continue
      owner[name] = (...input) => {
        changed.add(page)
        return act.apply(owner, input)
      }
    }
  return page
}

/** Takes away all that the application keeps in the browser. Answers whether the page can be taken again. */
export async function leavePage(page: Page, key: string) {
  const context = page.context()
  if (changed.has(page) || page.isClosed() || context.pages().length > 1) return false
  page.once('dialog', question => void question.accept().catch(() => {})) // whether to leave what is not sent yet
  try {
    await context.setOffline(false)
    await page.goto(nowhere, { timeout: 5000 })
    await page.evaluate(async () => {
      sessionStorage.clear()
      localStorage.clear()
      for (const { name } of await indexedDB.databases()) indexedDB.deleteDatabase(name!)
      for (const name of await caches.keys()) await caches.delete(name)
    })
    await context.clearCookies()
  } catch {
    return false
  }
  page.removeAllListeners('dialog')
  left.set(key, [...(left.get(key) ?? []), page])
  return true
}
