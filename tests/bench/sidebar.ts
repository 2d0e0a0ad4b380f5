import { longestFrame, type Piece } from '#tests/openBench.ts'

/** Opens the sidebar of a workspace with 50 spaces, all of them unfolded, folds some and scrolls to the end. */
const measureSidebar: Piece = async ({ visit, settle, count, report }) => {
  const page = await visit('/Inbox')
  const expanded = Object.fromEntries(Array.from({ length: 51 }, (_, at) => [`space-${at}`, true]))
  await page.evaluate(all => localStorage.setItem('expandedSpaces', all), JSON.stringify(expanded))
  await page.reload()
  const rows = page.locator('.sidebar-row')
  const title = page.getByRole('button', { name: 'Spaces', exact: true })
  await rows.nth(30).waitFor()
  await rows.nth(10).hover()
  await settle(page) // menus among it

  await title.click()
  const opens = await longestFrame(page, async () => {
    await title.click()
    await rows.nth(30).waitFor()
  })
  report('longest frame while 50 spaces with 1,000 lists open', opens, 'ms', { atMost: 50 })
  const folds = await longestFrame(page, async () => {
    for (const name of ['Space 1', 'Space 10', 'Space 11', 'Space 1'])
      await page.getByRole('button', { name, exact: true }).click()
  })
  report('… while some are folded', folds, 'ms', { atMost: 50 })
  await title.hover()
  const scrolls = await longestFrame(page, async () => {
    for (let step = 0; step < count(100); step++) await page.mouse.wheel(0, 400)
  })
  report('… while scrolling to the end', scrolls, 'ms', { atMost: 33 })
}
export default measureSidebar
