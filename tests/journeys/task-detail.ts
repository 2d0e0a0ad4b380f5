import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

/** Makes a task, and opens it for each of these people over its list. */
async function openTask(people: string[], fields: object = {}, view?: Parameters<typeof visit>[1]) {
  const first = await visit('/Spaces', { person: people[0], ...view })
  const { id: list_id } = await ask(first, 'ada', '/entities/List', { name: 'Camping', space_id: 'studio' })
  const id = `tent-${list_id}`
  await ask(first, 'ada', `/tasks/${id}/edits`, taskEdit({ title: 'Tent', list_id, ...fields }, 'create'))
  const others = people.slice(1).map(person => visit('/Spaces', { person }))
  const pages = [first, ...(await Promise.all(others))]
  for (const page of pages) {
    await page.goto(`/ListView?list_id=${list_id}`)
    const row = page.locator('tr', { has: page.locator('input') }).first()
    await row.hover()
    await row.getByRole('link').click()
    await detail(page).waitFor()
  }
  return { id, list_id, pages: pages as [Page, Page, Page] }
}

const detail = (page: Page) => page.getByRole('dialog', { name: 'Tent' })

test('status and due date that one person sets show at once in another tab and at another person', async () => {
  const {
    pages: [ada, tab, bea],
  } = await openTask(['ada', 'ada', 'bea'])
  await detail(ada).getByRole('button', { name: 'Status' }).click()
  await ada.getByRole('menuitemradio', { name: 'In Progress' }).click()
  await detail(ada).getByRole('button', { name: 'Due date' }).click()
  await ada.getByRole('gridcell', { name: ' 15 ' }).click()
  for (const page of [ada, tab, bea]) {
    await detail(page).getByText('In Progress').waitFor()
    await detail(page)
      .getByRole('button', { name: /Due date.*15/ })
      .waitFor()
  }
  await ada.screenshot({ path: '.cache/look/detail.png' })
  await ada.reload()
  await detail(ada).getByText('In Progress').waitFor()
  await ada.keyboard.press('Escape')
  await detail(ada).waitFor({ state: 'detached' })
})

test('what somebody types stays while others change the same task, and outlives a reload', async () => {
  const {
    pages: [ada, bea],
  } = await openTask(['ada', 'bea'])
  const description = (page: Page) => detail(page).getByRole('textbox', { name: 'Description' })
  await description(ada).pressSequentially('Four poles')
  await detail(bea).getByRole('textbox', { name: 'Title' }).fill('Tent for two')
  await bea.keyboard.press('Enter')
  await ada.getByRole('dialog', { name: 'Tent for two' }).waitFor()
  await description(ada).pressSequentially(' and pegs')
  await ada.reload()
  expect(await description(ada).inputValue()).toBe('Four poles and pegs')
  await description(ada).focus()
  await ada.keyboard.press('Escape')
  await bea.getByText('Four poles and pegs').waitFor()
})
