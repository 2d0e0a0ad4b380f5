import type { Piece } from '#tests/openBench.ts'

/** How long it takes from a click until a page that was open before shows its content again. */
const measurePageSwitch: Piece = async ({ visit, count, report }) => {
  const page = await visit('/')
  const sidebar = page.getByRole('complementary', { name: 'Navigation' })
  const times: number[] = []
  for (let turn = 0; turn < 2 + count(5); turn++) {
    const [name, title] = turn % 2 ? ['Home', 'Good'] : ['Inbox', 'Inbox']
    const link = sidebar.getByRole('link', { name: new RegExp(`^${name}`) }).first()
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
    await page.waitForTimeout(count(500))
  }
  const again = times.slice(2).sort((one, other) => one - other) // the first two were never open
  report('a page shows again after', again[Math.floor(again.length / 2)]!, 'ms', { atMost: 50 })
}
export default measurePageSwitch
