import { launchBrowser, openPage } from '#tests/app.ts'
import { longestFrame } from '#tests/sidebarFrames.ts'
import { taskEdit } from '#tests/taskEdit.ts'

/** Opens a task over a long list, and types in its description while somebody else changes the task all the time. */
export async function measureTaskDetail(address: string, list = 'list-1') {
  const browser = await launchBrowser()
  const page = await openPage(browser, address, { person: 'ada' })
  await page.goto(`/ListView?list_id=${list}`)
  const links = page.locator('.task-row-title')
  await links.nth(5).hover()
  await page.waitForTimeout(5000) // until the page has loaded what it will need next

  const times: number[] = []
  for (const row of [1, 2, 3, 4, 5]) {
    const time = links.nth(row).evaluate(async link => {
      const start = performance.now()
      ;(link as HTMLElement).click()
      while (!document.querySelector('[role=dialog] textarea')) await new Promise(requestAnimationFrame)
      await new Promise(requestAnimationFrame) // it is painted
      return performance.now() - start
    })
    times.push(await time)
    if (row < 5) await page.getByRole('button', { name: 'Close' }).click()
    if (row < 5) await page.getByRole('dialog').waitFor({ state: 'detached' })
  }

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
  const types = await longestFrame(page, () => description.pressSequentially('Four poles, and pegs. '.repeat(10)))
  isTyping = false
  await disturbing
  await browser.close()
  return { opens: times.toSorted((one, other) => one - other)[2]!, types }
}
