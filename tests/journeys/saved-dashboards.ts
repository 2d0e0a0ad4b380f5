import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('a figure that one person adds appears for all, each of whom counts what they may open', async () => {
  const ada = await visit('/DashboardView', { person: 'ada' })
  const place = (name: string, is_private: boolean) =>
    ask(ada, 'ada', '/entities/List', { name, space_id: 'studio', is_private })
  const [open, closed] = [await place('Facade', false), await place('Cellar', true)]
  for (const [at, list_id] of [open.id, open.id, closed.id].entries())
    await ask(ada, 'ada', `/tasks/wall-${at}/edits`, taskEdit({ title: `Wall ${at}`, list_id }, 'create'))

  const bea = await visit('/DashboardView', { person: 'bea' })
  await bea.getByRole('button', { name: 'Add widget' }).waitFor()
  await ada.getByRole('button', { name: 'Add widget' }).first().click()
  const dialog = ada.getByRole('dialog', { name: 'Add widget' })
  await dialog.getByRole('textbox', { name: 'Title' }).fill('Where the work is')
  await dialog.getByRole('combobox', { name: 'Show as' }).click()
  await ada.getByRole('option', { name: 'Table' }).click()
  await dialog.getByRole('combobox', { name: 'Group by' }).click()
  await ada.getByRole('option', { name: 'List' }).click()
  // The answer is lost, and she asks what has become of it.
  await ada.route('**/functions/createWidget', async route => {
    await route.fetch()
    await route.abort()
  })
  await dialog.getByRole('button', { name: 'Add widget' }).click()
  await dialog.getByRole('button', { name: 'Check original request' }).click()

  const card = (page: typeof ada) => page.getByRole('region', { name: 'Where the work is' })
  await card(ada).getByRole('button', { name: 'Cellar: 1' }).waitFor()
  expect(await card(ada).count()).toBe(1)
  await card(bea).getByRole('button', { name: 'Facade: 2' }).waitFor()
  await card(bea).getByText('Cellar').waitFor({ state: 'detached' })
  await card(bea).getByRole('button', { name: 'Facade: 2' }).click()
  await bea
    .getByRole('link', { name: 'Wall 1' })
    .or(bea.getByRole('button', { name: 'Wall 1' }))
    .first()
    .waitFor()
})
