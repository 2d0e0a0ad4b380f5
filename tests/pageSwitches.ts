import { launchBrowser, openPage } from '#tests/app.ts'

/** How long it takes from a click until a page that was open before shows its content again, in ms. */
export async function measurePageSwitch(address: string) {
  const browser = await launchBrowser()
  const page = await openPage(browser, address, { person: 'ada' })
  await page.goto('/')
  const sidebar = page.getByRole('complementary', { name: 'Navigation' })
  const times: number[] = []
  for (const [name, title] of [
    ['Inbox', 'Inbox'],
    ['Home', 'Good'],
    ['Inbox', 'Inbox'],
    ['Home', 'Good'],
    ['Inbox', 'Inbox'],
    ['Home', 'Good'],
    ['Inbox', 'Inbox'],
  ] as const) {
    const link = sidebar.getByRole('link', { name, exact: true })
    await link.hover()
    times.push(
      await link.evaluate(async (element, wanted) => {
        const isShown = () =>
          document.querySelector('h1')?.textContent.startsWith(wanted) &&
          !document.querySelector('[data-page-pending="true"]')
        const start = performance.now()
        ;(element as HTMLElement).click()
        while (!isShown()) await new Promise(requestAnimationFrame)
        await new Promise(requestAnimationFrame) // it is painted
        return performance.now() - start
      }, title),
    )
    await page.waitForTimeout(500)
  }
  await browser.close()
  return times.slice(2).toSorted((one, other) => one - other)[2]!
}
