import type { Page } from 'playwright-core'

/** The row of a task in an open list. */
export const taskRow = (page: Page, title: string) => page.locator('.row-table-row').filter({ hasText: title })

/** Opens the form for a new task in the list, and answers the field for its title. */
export async function newTaskField(page: Page) {
  await page.getByRole('button', { name: 'Add Task', exact: true }).first().click()
  return page.getByRole('dialog', { name: 'New task' }).getByLabel('Title')
}

export async function addTask(page: Page, title: string) {
  await (await newTaskField(page)).fill(title)
  await page.keyboard.press('Control+Enter')
  await taskRow(page, title).waitFor()
}

export async function renameTask(page: Page, title: string, next: string) {
  await taskRow(page, title).hover()
  await taskRow(page, title).getByRole('button', { name: 'Rename' }).click()
  await page.getByLabel('Title').fill(next)
  await page.keyboard.press('Enter')
}
