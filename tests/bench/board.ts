import { longestFrame, type Piece } from '#tests/openBench.ts'
import { taskEdit } from '#tests/taskEdit.ts'

/** Opens a list of 10,000 tasks as a board, and drags a card to the next column while somebody else looks on. */
const measureBoard: Piece = async ({ visit, settle, count, report }) => {
  const page = await visit('/ListView?list_id=list-1')
  const bea = await visit('/ListView?list_id=list-1', { person: 'bea' })
  const headers = { authorization: 'Bearer bea', 'x-workspace-id': 'workspace' }
  await page.request.post('/api/tasks/task-40/edits', { headers, data: taskEdit({ status: 'in_progress' }) })
  for (const each of [bea, page]) await each.getByRole('button', { name: /^View:/ }).click()
  const board = page.getByRole('menuitemradio', { name: 'Board' })
  await bea.getByRole('menuitemradio', { name: 'Board' }).click()
  await settle(page)
  const opens = await board.evaluate(async option => {
    const start = performance.now()
    ;(option as HTMLElement).click()
    while (!document.querySelector('.board-card')) await new Promise(requestAnimationFrame)
    return performance.now() - start
  })
  report('a list of 10,000 tasks turns into a board', opens, 'ms', { atMost: 150 })

  const columns = page.locator('.board-column:has(.board-card)')
  const card = columns.first().locator('.board-card').first()
  const title = await card.locator('.board-title').innerText()
  const start = (await card.boundingBox())!
  const end = (await columns.nth(1).boundingBox())!
  await page.mouse.move(start.x + 30, start.y + 15)
  await page.mouse.down()
  const begins = await longestFrame(page, async () => {
    await page.mouse.move(start.x + 45, start.y + 25, { steps: 3 })
    await page.locator('.board-card.is-dragged').waitFor()
  })
  report('longest frame while a card is picked up', begins, 'ms')
  const follows = await longestFrame(page, async () => {
    const steps = count(60)
    for (let step = 1; step <= steps; step++) {
      const part = step / steps
      await page.mouse.move(start.x + (end.x + 60 - start.x) * part, start.y + 25 + 40 * part)
    }
  })
  report('… while it follows the pointer', follows, 'ms', { atMost: 33 })

  const name = (await columns.nth(1).getAttribute('aria-label'))!
  const shows = ([status, task]: [string, string]) => {
    const column = document.querySelector(`.board-column[aria-label="${status}"]`)
    return column?.textContent.includes(task) && Date.now()
  }
  const wait = { polling: 'raf' } as const
  const seen = [page, bea].map(each => each.waitForFunction(shows, [name, title] as [string, string], wait))
  const dropped = Date.now()
  await page.mouse.up()
  const [own, others] = await Promise.all(seen.map(async each => Number(await (await each).jsonValue())))
  report('a card falls into another column', own! - dropped, 'ms')
  report('… until somebody else sees it there', others! - own!, 'ms', { atMost: 100 })

  // What is measured next wants its list back.
  await page.getByRole('button', { name: /^View:/ }).click()
  const saved = page.waitForResponse(/preferences/)
  await page.getByRole('menuitemradio', { name: 'List' }).click()
  await saved
}
export default measureBoard
