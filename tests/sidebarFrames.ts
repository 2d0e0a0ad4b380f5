import type { Page } from 'playwright-core'
import { launchBrowser, openPage } from '#tests/app.ts'

/** The longest frame in ms while something happens in the page, and a moment after it. */
export async function longestFrame(page: Page, work: () => Promise<unknown>) {
  await page.evaluate(() => {
    const watch = { longest: 0, last: performance.now() }
    Object.assign(window, { watch })
    const look = () => {
      const now = performance.now()
      watch.longest = Math.max(watch.longest, now - watch.last)
      watch.last = now
      requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
  })
  await work()
  await page.waitForTimeout(500)
  return page.evaluate(() => (window as never as { watch: { longest: number } }).watch.longest)
}

/** Opens the sidebar of a workspace with 50 spaces, all of them unfolded, folds some and scrolls to the end. */
export async function measureSidebar(address: string) {
  const browser = await launchBrowser()
  const page = await openPage(browser, address, { person: 'ada' })
  const expanded = Object.fromEntries(Array.from({ length: 51 }, (_, at) => [`space-${at}`, true]))
  await page.addInitScript(all => localStorage.setItem('expandedSpaces', all), JSON.stringify(expanded))
  await page.goto('/Inbox')
  const rows = page.locator('.sidebar-row')
  const title = page.getByRole('button', { name: 'Spaces', exact: true })
  await rows.nth(30).waitFor()
  await rows.nth(10).hover()
  await page.waitForTimeout(5000) // until the page has loaded what it will need next, menus among it

  await title.click()
  const opens = await longestFrame(page, async () => {
    await title.click()
    await rows.nth(30).waitFor()
  })
  const folds = await longestFrame(page, async () => {
    for (const name of ['Space 1', 'Space 10', 'Space 11', 'Space 1'])
      await page.getByRole('button', { name, exact: true }).click()
  })
  await title.hover()
  const scrolls = await longestFrame(page, async () => {
    for (let step = 0; step < 100; step++) await page.mouse.wheel(0, 400)
  })
  await browser.close()
  return { opens, folds, scrolls }
}
