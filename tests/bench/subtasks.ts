import { longestFrame, type Piece } from '#tests/openBench.ts'
import { taskEdit } from '#tests/taskEdit.ts'

/** Scrolls to the last of many subtasks of an open task, and back. */
const measureSubtasks: Piece = async ({ visit, settle, count, report }) => {
  const page = await visit('/')
  const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
  const create = (id: string, fields: object) =>
    page.request.post(`/api/tasks/${id}/edits`, { headers, data: taskEdit({ list_id: 'list-1', ...fields }, 'create') })
  const id = `many-${Date.now()}`
  await create(id, { title: 'Many steps' })
  const steps = count(200)
  for (let at = 0; at < steps; at++)
    await create(`${id}-${at}`, {
      title: `Step ${at}`,
      parent_task_id: id,
      priority: 'high',
      due_date: '2026-03-12',
      assignee_emails: ['ada@example.com', 'bea@example.com'],
    })
  await page.goto(`/TaskPermalink?task_id=${id}&tab=subtasks`)
  // The page behind can show it too.
  await page
    .getByRole('dialog')
    .getByText(`Step ${steps - 1}`, { exact: true })
    .hover()
  await settle(page)
  const scrolls = await longestFrame(page, async () => {
    for (const way of [400, -400]) for (let step = 0; step < count(40); step++) await page.mouse.wheel(0, way)
  })
  report(`longest frame while scrolling ${steps}`, scrolls, 'ms', { atMost: 33 })
}
export default measureSubtasks
