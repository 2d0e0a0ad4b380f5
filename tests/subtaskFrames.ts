import { launchBrowser, openPage } from '#tests/app.ts'
import { longestFrame } from '#tests/sidebarFrames.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const subtasks = 200

/** Scrolls to the last of many subtasks of an open task, and back. */
export async function measureSubtasks(address: string, list_id = 'list-1') {
  const browser = await launchBrowser()
  const page = await openPage(browser, address, { person: 'ada' })
  const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
  const create = (id: string, fields: object) =>
    page.request.post(`/api/tasks/${id}/edits`, { headers, data: taskEdit({ list_id, ...fields }, 'create') })
  const id = `many-${Date.now()}`
  await create(id, { title: 'Many steps' })
  for (let at = 0; at < subtasks; at++)
    await create(`${id}-${at}`, {
      title: `Step ${at}`,
      parent_task_id: id,
      priority: 'high',
      due_date: '2026-03-12',
      assignee_emails: ['ada@example.com', 'bea@example.com'],
    })
  await page.goto(`/TaskPermalink?task_id=${id}&tab=subtasks`)
  await page.getByText(`Step ${subtasks - 1}`, { exact: true }).hover()
  await page.waitForTimeout(5000) // until the page has loaded what it will need next
  const longest = await longestFrame(page, async () => {
    for (const way of [400, -400]) for (let step = 0; step < 40; step++) await page.mouse.wheel(0, way)
  })
  await browser.close()
  return longest
}
