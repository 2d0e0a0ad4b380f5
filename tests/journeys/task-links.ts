import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { taskRow } from '#tests/taskList.ts'

/** Makes a list with these tasks, and opens it for somebody. */
async function openList(titles: string[], view: Parameters<typeof visit>[1]) {
  const page = await visit('about:blank', view)
  const { id: list_id } = await ask(page, 'ada', '/entities/List', { name: 'House', space_id: 'studio' })
  for (const title of titles)
    await ask(page, 'ada', `/tasks/${title}-${list_id}/edits`, taskEdit({ title, list_id }, 'create'))
  await page.goto(`/ListView?list_id=${list_id}`)
  return { page, list_id }
}

const detail = (page: Page, title: string) => page.getByRole('dialog', { name: title, exact: true })

test('a task that waits for another one says so, until that one is complete', async () => {
  const { page: ada, list_id } = await openList(['Roof', 'Walls'], { person: 'ada' })
  const bea = await visit(`/ListView?list_id=${list_id}`, { person: 'bea' })
  await taskRow(ada, 'Roof').getByRole('link').click()
  const roof = detail(ada, 'Roof')
  await roof.getByRole('tab', { name: /Action items/ }).click()
  await roof.getByRole('button', { name: 'Link a task' }).click()
  await ada.getByRole('combobox').fill('wal')
  await ada.getByRole('option', { name: /Walls/ }).first().waitFor()
  await ada.keyboard.press('Enter')
  await roof.getByRole('link', { name: /Walls/ }).waitFor()

  // Also when the answer comes later than the tooltip.
  await bea.route('**/blockers', route => void setTimeout(() => route.continue(), 600))
  const badge = taskRow(bea, 'Roof').getByText('Blocked')
  const explanation = async () => {
    await badge.hover() // again, if the list has moved meanwhile
    return bea.getByRole('tooltip').allTextContents()
  }
  await expect.poll(explanation).toEqual([expect.stringContaining('Walls')])
  await roof.getByText('Blocked').hover()
  await ada.getByRole('tooltip').getByText('Walls').waitFor()

  await taskRow(bea, 'Roof').getByRole('link').click()
  await detail(bea, 'Roof').getByText('Blocked').hover()
  await bea.getByRole('tooltip').getByText('Walls').waitFor()
  await bea.keyboard.press('Escape')
  await detail(bea, 'Roof').waitFor({ state: 'detached' })

  await taskRow(bea, 'Walls')
    .getByRole('button', { name: /^Status/ })
    .click()
  await bea.getByRole('menuitemradio', { name: 'Done' }).click()
  await badge.waitFor({ state: 'detached' })
  await roof.getByText('Blocked').waitFor({ state: 'detached' })

  // A link leads to the other task, which knows of it too, and back.
  await roof.getByRole('link', { name: /Walls/ }).click()
  const walls = detail(ada, 'Walls')
  await walls.getByRole('tab', { name: /Action items/ }).click()
  await walls.getByRole('button', { name: 'Kind of link: Blocking' }).waitFor()
  await ada.keyboard.press('Escape')
  await roof.waitFor()
  expect(await roof.getByText('Blocked').count()).toBe(0)
})

test('the link to a task opens it over any page, by its code and from another workspace too', async () => {
  const { page: ada, list_id } = await openList(['Chimney'], { person: 'ada' })
  const [chimney] = await ask(ada, 'ada', '/entities/Task/filter', { query: { list_id } })
  await ask(
    ada,
    'ada',
    `/tasks/brick-${list_id}/edits`,
    taskEdit({ title: 'Brick', parent_task_id: chimney.id }, 'create'),
  )
  const { share_path } = await ask(ada, 'ada', `/entities/Task/${chimney.id}/permalink`, {})
  const bea = await visit(share_path, { person: 'bea' })
  await detail(bea, 'Chimney').waitFor()
  await expect.poll(() => bea.title()).toBe('Chimney · Ririda')
  await bea.goto(`/w/workspace/s/studio/l/${list_id}/t/${chimney.task_number}`)
  await detail(bea, 'Chimney').waitFor()

  const { id: workspace } = await ask(bea, 'bea', '/workspaces', { name: 'Café' })
  const away = await visit(`/TaskPermalink?task_id=brick-${list_id}`, { person: 'bea', workspace })
  const path = detail(away, 'Brick').getByRole('navigation', { name: 'Task location' })
  await path.getByRole('link', { name: 'House' }).waitFor()
  await path.getByRole('link', { name: 'Chimney' }).click()
  await detail(away, 'Chimney').waitFor()

  await away.goto('/TaskPermalink?task_id=nothing')
  await away.getByRole('dialog', { name: 'Task not found' }).getByRole('button', { name: 'Go back' }).click()
  await away.getByRole('dialog').waitFor({ state: 'detached' })
})

test('a pinned task stays at hand on every page, under the name that it has by now', async () => {
  const { page: ada, list_id } = await openList(['Gutter'], { person: 'ada' })
  await taskRow(ada, 'Gutter').getByRole('link').click()
  await detail(ada, 'Gutter').getByRole('button', { name: 'Pin', exact: true }).click()
  await ada.goto('/Inbox')
  const pinned = ada.getByRole('region', { name: 'Pinned' })
  await pinned.getByRole('link', { name: 'Gutter' }).waitFor()
  await ask(ada, 'bea', `/tasks/Gutter-${list_id}/edits`, taskEdit({ title: 'Copper gutter' }))
  await pinned.getByRole('link', { name: 'Copper gutter' }).click()
  await detail(ada, 'Copper gutter').getByRole('button', { name: 'Unpin' }).click()
  await pinned.waitFor({ state: 'detached' })
})

test('who wants it is asked about the status before a task closes that they have changed', async () => {
  const { page: ada, list_id } = await openList(['Attic'], { person: 'ada' })
  await ask(ada, 'ada', '/auth/user/update', { task_edit_reminder: { enabled: true, fields: ['status', 'assignees'] } })
  await ada.reload()
  await taskRow(ada, 'Attic').getByRole('link').click()
  const attic = detail(ada, 'Attic')
  await attic.getByRole('button', { name: 'Priority' }).click()
  await ada.getByRole('menuitemradio', { name: 'High' }).click()
  await attic.getByRole('button', { name: 'Close' }).click()
  const review = ada.getByRole('dialog', { name: 'Review before closing' })
  await review.getByText('Unassigned').waitFor()
  // What a colleague changes while the question is open stays.
  const path = `/tasks/Attic-${list_id}/edits`
  await ask(ada, 'bea', path, taskEdit({ assignee_emails: ['bea@example.com'] }))
  await review.getByText('Unassigned').waitFor({ state: 'detached' })
  await review.getByRole('combobox', { name: 'Status' }).click()
  await ada.getByRole('option', { name: 'Done' }).click()
  await review.getByRole('button', { name: 'Save and close' }).click()
  await attic.waitFor({ state: 'detached' })
  await taskRow(ada, 'Attic').getByRole('button', { name: 'Status: Done' }).waitFor()
  const [task] = await ask(ada, 'ada', '/entities/Task/filter', { query: { list_id } })
  expect(task.assignee_emails).toEqual(['bea@example.com'])
})
