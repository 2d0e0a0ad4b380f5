// @vitest-environment node
import { readFile } from 'node:fs/promises'
import { transformWithOxc } from 'vite'
import { beforeAll, expect, test } from 'vitest'
import type * as Module from '#client/core/http/readStore.ts'
import { installPrograms, launchBrowser } from '#tests/app.ts'

// A real browser: what matters here is how its database treats transactions and copies values.
type Page = Awaited<ReturnType<Awaited<ReturnType<typeof launchBrowser>>['newPage']>>
/**
 * Both tests share this page and its database, so what the first leaves there is still present in
 * the second.
 */
let page: Page

beforeAll(async () => {
  installPrograms()
  const browser = await launchBrowser()
  page = await browser.newPage()
  // The page runs plain JavaScript, so the types are stripped first. The store imports no other
  // module, which lets its code run as one inline script.
  const { code } = await transformWithOxc(await readFile('client/core/http/readStore.ts', 'utf8'), 'readStore.ts')
  // Answers every request of the page without a server. The page still gets a proper origin, which
  // the browser's database needs.
  await page.route('**', route => route.fulfill({ contentType: 'text/html', body: '<title>Store</title>' }))
  await page.goto('http://localhost/')
  await page.addScriptTag({ type: 'module', content: `${code}; window.store = createReadStore()` })
  return () => browser.close()
}, 60_000)

declare const store: Module.ReadStore

test('answers come back whole, to their own account, until they are dropped', async () => {
  const result = await page.evaluate(async () => {
    // 600 rows make three portions, of 250, 250 and 100. The empty lists are short and stay in the
    // head.
    const tasks = Array.from({ length: 600 }, (_, index) => ({ id: `${index}`, tags: [] }))
    const value = { data: { tasks, none: [], total: 600 }, at: null }
    const read = { value, storedAt: Date.now(), expiresAt: Date.now() + 60_000 }
    for (const name of ['ada', 'bea']) await store.put(name, 'studio::tasks', read)
    // A second `put` under the same key must replace the answer, not double its rows.
    await store.put('ada', 'studio::tasks', read)
    await store.put('ada', 'studio::name', { ...read, value: 'Studio' })
    await store.outdate('ada', () => true)
    const { value: found, isOutdated } = (await store.get('ada', 'studio::tasks'))!
    // This clears the mark, because `put` first deletes all records under the key, the mark
    // included.
    await store.put('ada', 'studio::name', { ...read, value: 'Studio' })
    const marks = [isOutdated, (await store.get('ada', 'studio::name'))?.isOutdated]
    await store.drop('ada', key => key.endsWith('tasks'))
    const left = [
      await store.get('ada', 'studio::tasks'),
      await store.get('ada', 'studio::name'),
      await store.get('bea', 'studio::tasks'),
    ]
    return { isWhole: JSON.stringify(found) === JSON.stringify(value), marks, left: left.map(Boolean) }
  })
  expect(result).toEqual({ isWhole: true, marks: [true, false], left: [false, true, true] })
})

test('what no longer fits goes, the oldest first, and so does what has expired', async () => {
  const kept = await page.evaluate(async () => {
    const now = Date.now()
    const rows = Array.from({ length: 20_000 }, (_, index) => index)
    const put = (key: string, value: unknown, age: number, lifetime = 60_000) =>
      store.put('ada', key, { value, storedAt: now - age, expiresAt: now + lifetime })
    // Each long list counts as 20,100. From the newest on, two make 40,200 and a third would make
    // 60,300, above 50,000, so `oldest` goes. `small` counts only 101 at most and still fits,
    // though it is older.
    await put('small', 'old', 4)
    await put('oldest', rows, 3)
    await put('older', rows, 2)
    await put('newest', rows, 1)
    await put('expired', 'new', 0, -1)
    const keys = ['small', 'oldest', 'older', 'newest', 'expired']
    const found = await Promise.all(keys.map(key => store.get('ada', key)))
    return keys.filter((_, index) => found[index])
  })
  expect(kept).toEqual(['small', 'older', 'newest'])
})
