import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { openDatabase } from '#server/core/database/database.ts'
import { startPostgres } from '#server/core/database/postgres.ts'
import { startServer } from '#tests/app.ts'
import { ask, makeFolder, visit } from '#tests/journey.ts'
import { seedCrowd } from '#tests/people.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { taskRow } from '#tests/taskList.ts'

const row = (page: Page, name: string) => page.locator('.sidebar-row').filter({ hasText: name })

async function openSharing(page: Page, name: string) {
  await row(page, name).click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Share' }).click()
}

test('a private space with a folder and a list shows to a colleague as soon as somebody adds them', async () => {
  const ada = await visit('/', { person: 'ada' })
  const secondTab = await visit('/', { person: 'ada' })
  const bea = await visit('/', { person: 'bea' })
  await row(bea, 'Studio').waitFor()

  await ada.getByRole('complementary').getByRole('button', { name: 'Create Space' }).click()
  await ada.getByLabel('Name').fill('Marketing')
  await ada.getByRole('button', { name: 'Next' }).click()
  await ada.getByRole('radio', { name: 'Folder + list' }).check()
  await ada.getByLabel('Folder Name').fill('Campaigns')
  await ada.getByLabel('List Name').fill('Posters')
  await ada.getByRole('button', { name: 'Create', exact: true }).click()
  await row(secondTab, 'Marketing').waitFor()
  await row(bea, 'Marketing').waitFor({ state: 'detached' })

  await openSharing(ada, 'Marketing')
  await ada.getByLabel('Add a person').click()
  await ada.getByRole('option', { name: 'Bea' }).click()
  await ada.getByRole('listitem').filter({ hasText: 'bea@example.com' }).waitFor()
  await row(bea, 'Marketing').click()
  await row(bea, 'Campaigns').click()
  await row(bea, 'Posters').click()
  await bea.getByRole('heading', { name: 'Posters' }).waitFor()

  // Taken away again, the page that she has open closes too.
  await ada.getByRole('switch', { name: 'Remove access for Bea' }).click()
  await ada.getByRole('button', { name: 'Remove', exact: true }).click()
  await row(bea, 'Marketing').waitFor({ state: 'detached' })
  await bea.getByText('This list is not here').waitFor()
})

test('a list is given to a guest with the keyboard alone', async () => {
  const ada = await visit('/', { person: 'ada' })
  const gil = await visit('/', { person: 'gil' })
  await ask(ada, 'ada', '/entities/List', { name: 'Feedback', space_id: 'studio' })
  await row(ada, 'Studio').click()
  await openSharing(ada, 'Feedback')
  await ada.getByLabel('Add a person').focus()
  await ada.keyboard.press('Enter')
  await ada.keyboard.type('gil')
  await ada.getByRole('option', { name: 'Gil' }).waitFor()
  await ada.keyboard.press('Enter')
  // Before the others lose it, somebody asks.
  await ada.getByRole('dialog', { name: 'Add Gil' }).getByText('Bea').waitFor()
  await ada.getByRole('button', { name: 'Keep it open to everybody' }).focus()
  await ada.keyboard.press('Enter')
  await ada.getByText('Access added to this List only').waitFor()
  await ada.getByRole('switch', { name: 'Everyone in Example', checked: true }).waitFor()
  await ada.getByText('The role Guest does not allow editing.').waitFor()
  await ada.getByLabel('Gil access: Can comment').focus()
  await ada.keyboard.press('Enter')
  await ada.keyboard.type('Can v')
  await ada.keyboard.press('Enter')
  await ada.getByLabel('Gil access: Can view').waitFor()

  await row(gil, 'Feedback').click()
  await gil.getByRole('heading', { name: 'Feedback' }).waitFor()
  await gil.getByRole('button', { name: 'Add Task' }).waitFor({ state: 'detached' })
})

test('a guest is shown one task, and nothing around it', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Fair', space_id: 'studio' })
  await ask(ada, 'ada', '/tasks/booth/edits', taskEdit({ title: 'Build the booth', list_id }, 'create'))
  await ada.goto(`/ListView?list_id=${list_id}`)
  await taskRow(ada, 'Build the booth').click({ button: 'right', position: { x: 200, y: 10 } })
  await ada.getByRole('menuitem', { name: 'Share' }).click()
  await ada.getByLabel('Add a person').click()
  await ada.getByRole('option', { name: 'Gil' }).click()
  await ada.getByLabel('Gil access: Can comment').waitFor()

  const gil = await visit('/', { person: 'gil' })
  await gil.getByRole('button', { name: /^Notifications/ }).click()
  await gil.getByText('Ada shared this task with you').click()
  await gil.getByRole('dialog', { name: 'Build the booth' }).waitFor()
  await row(gil, 'Studio').waitFor({ state: 'detached' })
})

test('one task among thousands of people opens within a second for whom it is shared with, and for nobody else', async () => {
  const { url: DATABASE_URL, stop } = await startPostgres(join(makeFolder(), 'database'))
  onTestFinished(stop)
  const server = await startServer({ DATABASE_URL })
  onTestFinished(() => server.stop())
  const database = await openDatabase('', DATABASE_URL)
  onTestFinished(database.close)
  await seedCrowd(database, 3000)

  const [ada, bea, other] = [
    await visit('about:blank', { person: 'ada' }, server),
    await visit('about:blank', { person: 'bea' }, server),
    await visit('about:blank', { person: 'person-7' }, server),
  ]
  const list = await ask(ada, 'ada', '/entities/List', { name: 'Party', space_id: 'studio', is_private: true })
  let cakes = 0
  /** How long another task takes to open, from when it is stored that it is shared. */
  async function share() {
    const id = `cake-${++cakes}`
    const title = `Bake cake ${cakes}`
    await ask(ada, 'ada', `/tasks/${id}/edits`, taskEdit({ title, list_id: list.id }, 'create'))
    for (const page of [bea, other]) {
      await page.goto(`/TaskPermalink?task_id=${id}`)
      await page.getByRole('button', { name: 'Request access' }).waitFor()
    }
    await ada.goto(`/ListView?list_id=${list.id}`)
    await taskRow(ada, title).click({ button: 'right', position: { x: 200, y: 10 } })
    await ada.getByRole('menuitem', { name: 'Share' }).click()
    await ada.getByLabel('Add a person').click()
    await ada.keyboard.type('bea')
    const opens = bea.getByRole('dialog', { name: title }).waitFor()
    const stored = ada.waitForResponse(/shareWith/).then(() => performance.now())
    await ada.getByRole('option', { name: 'Bea' }).click()
    await opens
    return performance.now() - (await stored)
  }
  // A busy machine can hold up one of them, but what is slow by itself holds up all.
  await expect.poll(share, { timeout: 120_000 }).toBeLessThan(1000)
  expect(await other.getByRole('button', { name: 'Request access' }).count()).toBe(1)
  expect(await ask(other, 'person-7', '/entities/Task/filter', { query: { list_id: list.id } })).toEqual([])
})
