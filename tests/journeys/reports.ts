import { expect, test } from 'vitest'
import { addDays, toDayKey } from '#common/core/days.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const today = toDayKey(new Date())

test('a sprint is reported as it was, whatever becomes of its tasks later', async () => {
  const page = await visit('about:blank', { person: 'ada' })
  const { id: list_id } = await ask(page, 'ada', '/entities/List', { name: 'Concert', space_id: 'studio' })
  const edit = (task: string, patch: object, operation?: 'create') =>
    ask(page, 'ada', `/tasks/${task}-${list_id}/edits`, taskEdit(patch, operation))
  const add = (task: string, title: string, story_points: number) =>
    edit(task, { title, list_id, story_points }, 'create')
  await add('stage', 'Build the stage', 5)
  await add('lights', 'Hang the lights', 3)
  await add('posters', 'Print the posters', 2)
  const command = (action: string, expected_id: string | null) =>
    ask(page, 'ada', '/functions/sprintCommand', {
      list_id,
      action,
      expected_id,
      goal: 'Open the doors',
      start: today,
      end: addDays(today, 13),
    })
  const { data: list } = await command('start', null)
  await add('tickets', 'Sell the tickets', 8)
  await edit('posters', { sprint_backlog: true })
  await edit('stage', { status: 'done' })
  await command('close', list.sprint_cycles.at(-1).id)
  await edit('stage', { status: 'todo', story_points: 13 })
  await edit('lights', { list_id: null })

  await page.goto(`/ListView?list_id=${list_id}`)
  await page.getByRole('main').getByRole('button', { name: 'Concert menu' }).click()
  await page.getByRole('menuitem', { name: 'Sprint planning' }).click()
  await page.getByRole('link', { name: 'Sprint report' }).click()
  await page.getByRole('heading', { name: 'Open the doors' }).waitFor()
  const part = (name: string, points: string) => page.getByRole('button', { name: `${name} · ${points}` }).waitFor()
  await part('Committed', '10 points')
  await part('Added later', '8 points')
  await part('Removed', '2 points')
  await part('Completed', '5 points')
  await part('Remaining', '11 points')
})

test('whoever leads a team sees how much its people have to do, and reads only the tasks that are open to them', async () => {
  const page = await visit('about:blank', { person: 'bea' })
  const people = ['ada@example.com', 'bea@example.com']
  await ask(page, 'ada', '/functions/createTeam', {
    name: 'Crew',
    member_emails: people,
    leader_emails: people.slice(1),
  })
  const secret = { name: 'Surprise', space_id: 'studio', is_private: true }
  const { id: list_id } = await ask(page, 'ada', '/entities/List', secret)
  const task = { title: 'Hide the cake', list_id, assignee_emails: ['ada@example.com'] }
  await ask(page, 'ada', `/tasks/cake-${list_id}/edits`, taskEdit(task, 'create'))

  await page.goto('/Reports')
  const scopes = page.getByRole('combobox', { name: 'Report on' })
  await scopes.click()
  await page.getByRole('option', { name: 'Crew' }).waitFor()
  expect(await page.getByRole('option', { name: 'Surprise' }).count()).toBe(0)
  await page.getByRole('option', { name: 'Ada' }).click()
  await page.getByText('Restricted task').waitFor()
  expect(await page.getByText('Hide the cake').count()).toBe(0)
})

test('two people keep the budget of a project, and neither takes back what the other types', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  await ask(ada, 'ada', '/entities/List', { id: 'tour', name: 'Tour', space_id: 'studio' })
  const bea = await visit('about:blank', { person: 'bea' })
  for (const page of [ada, bea]) {
    await page.goto('/ListView?list_id=tour')
    await page.getByRole('main').getByRole('button', { name: 'Tour menu' }).click()
    await page.getByRole('menuitem', { name: 'Project health' }).click()
  }
  await ada.getByLabel('Allocated').fill('900')
  await bea.getByLabel('Spent').fill('-50')
  await bea.getByLabel('Currency').fill('eur')
  await bea.keyboard.press('Enter')
  await ada.getByLabel('Spent').and(ada.locator('[value="0"]')).waitFor()
  await ada.getByRole('button', { name: 'Save' }).click()
  await bea.getByLabel('Allocated').and(bea.locator('[value="900"]')).waitFor()
  expect(await bea.getByLabel('Currency').inputValue()).toBe('EUR')
})
