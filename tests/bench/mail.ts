import type { Page } from 'playwright-core'
import { fillMailbox } from '#tests/fillMailbox.ts'
import { longestFrame, type Piece } from '#tests/openBench.ts'

/** From a click on a row of the sidebar until its list shows. */
const open = (page: Page, name: string, heading = name) =>
  page.evaluate(
    async ([name, heading]) => {
      const rows = [...document.querySelectorAll<HTMLElement>('.app-navigation .sidebar-row-main')]
      const start = performance.now()
      rows.find(({ textContent }) => textContent.startsWith(name!))!.click()
      const isThere = () =>
        document.querySelector('.mail-list h1')?.textContent === heading && document.querySelector('.mail-row')
      while (!isThere()) await new Promise(requestAnimationFrame)
      return performance.now() - start
    },
    [name, heading],
  )

/** Opens lists of a mailbox with 50,000 mails, stars ten in a row, looks for words and scrolls. */
const measureMail: Piece = async ({ database, visit, settle, count, report }) => {
  await fillMailbox(database, 'archives', count(50_000))
  await fillMailbox(database, 'harbour', count(5000))
  await database.query('vacuum analyze')
  const page = await visit('/WorkspaceEmail?connection=archives')
  await page.locator('.mail-row').first().waitFor()
  await settle(page)

  const lists = [await open(page, 'harbour', 'Inbox'), await open(page, 'archives', 'Inbox')]
  for (const name of ['Archive', 'All retrieved mail', 'Inbox']) lists.push(await open(page, name))
  report('the slowest of 5 lists of 50,000 mails shows after', Math.max(...lists), 'ms', { atMost: 150 })

  await settle(page)
  const slowest = await page.evaluate(async () => {
    let longest = 0
    for (const star of [...document.querySelectorAll<HTMLElement>('.mail-tools > [aria-pressed]')].slice(0, 10)) {
      const start = performance.now()
      star.click()
      while (star.ariaPressed !== 'true') await new Promise(requestAnimationFrame)
      longest = Math.max(longest, performance.now() - start)
    }
    return longest
  })
  report('the slowest of 10 stars in a row', slowest, 'ms', { atMost: 33 })

  await page.getByRole('button', { name: 'Search all retrieved email' }).click()
  const field = page.getByRole('searchbox')
  const searches: number[] = []
  for (const words of ['letter 1234', 'reza wc4ca', 'elif']) {
    await field.fill('')
    await settle(page)
    const [answer, start] = [page.waitForResponse(/RetrievedMessage/), performance.now()]
    await field.fill(words)
    await (await answer).finished()
    searches.push(performance.now() - start)
  }
  report('… of 3 searches', Math.max(...searches), 'ms', { atMost: 200 })

  await field.fill('')
  await settle(page)
  await page.locator('.mail-row').nth(3).hover()
  const scrolls = await longestFrame(page, async () => {
    for (let turn = 0; turn < 40; turn++) {
      await page.mouse.wheel(0, 1500)
      await page.waitForTimeout(30)
    }
  })
  report('longest frame while scrolling', scrolls, 'ms', { atMost: 33 })
}
export default measureMail
