import { longestFrame, type Piece } from '#tests/openBench.ts'
import { taskEdit } from '#tests/taskEdit.ts'

/** Opens a task over a long list, and types in its description while somebody else changes the task all the time. */
const measureTask: Piece = async ({ visit, settle, count, report }) => {
  const page = await visit('/ListView?list_id=list-1')
  const links = page.locator('.row-table-title')
  await links.nth(5).hover()
  await settle(page)

  const times: number[] = []
  for (const row of [1, 2, 3, 4, 5]) {
    const time = links.nth(row).evaluate(async link => {
      const start = performance.now()
      ;(link as HTMLElement).click()
      while (!document.querySelector('[role=dialog] [role=textbox]')) await new Promise(requestAnimationFrame)
      await new Promise(requestAnimationFrame) // it is painted
      return performance.now() - start
    })
    times.push(await time)
    if (row < 5) await page.getByRole('button', { name: 'Close' }).dispatchEvent('click')
    if (row < 5) await page.getByRole('dialog').waitFor({ state: 'detached' })
  }
  report('a task opens over a list of 10,000', times.sort((one, other) => one - other)[2]!, 'ms', { atMost: 50 })

  const id = new URL(page.url()).searchParams.get('task_id')!
  const description = page.getByRole('dialog').getByRole('textbox', { name: 'Description' })
  const openDescription = page.getByRole('button', { name: /Add a description|Edit description/ })
  await openDescription.click()
  await description.focus()
  let isTyping = true
  async function disturb() {
    const headers = { authorization: 'Bearer bea', 'x-workspace-id': 'workspace' }
    for (let count = 0; isTyping; count++) {
      await page.request.post(`/api/tasks/${id}/edits`, { headers, data: taskEdit({ priority: `p${count}` }) })
      await page.waitForTimeout(50)
    }
  }
  const disturbing = disturb()
  const types = await longestFrame(page, () =>
    description.pressSequentially('Four poles, and pegs. '.repeat(count(10))),
  )
  isTyping = false
  await disturbing
  report('longest frame while typing, and others change it', types, 'ms', { atMost: 33 })
}
export default measureTask
