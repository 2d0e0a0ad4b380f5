/*
 * Plays a stage playbook from both sides: Ada publishes what a deal needs before it may enter a
 * stage, and Bea and Ada then drag cards towards it. Bea's card goes back until she supplies what
 * is missing, while Ada's passes with a written reason. The board is worked by keyboard, and both
 * pages stay open, so each must also show what the other did.
 */
import { expect, onTestFinished, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

test('a card goes back from a stage that needs more, its seller reads what, and Ada lets it pass with a reason', async () => {
  const server = await openCrmServer()
  onTestFinished(() => server.stop())
  const ada = await visit('about:blank', { person: 'ada' }, server)
  // The person is a parameter because the deals must be Bea's while the setup is Ada's. Both kinds
  // of request go out through Ada's page.
  const call = async (person: string, name: string, input: object) =>
    (await ask(ada, person, `/functions/${name}`, input)).data
  const stages = ['Enquiry', 'Offer'].map(name => ({
    name,
    key: name.toLowerCase(),
    category: 'OPEN',
    probability: 50,
  }))
  const pipeline = await call('ada', 'configurePipeline', { name: 'Group sales', stages })
  // The checklist's task needs a list to go to, and this is the one picked later.
  await ask(ada, 'ada', '/entities/List', { name: 'Follow-ups', space_id: 'studio' })

  await ada.goto('/CRM?section=stage-playbooks')
  await ada.getByRole('button', { name: 'Add playbook: Offer' }).click()
  const editor = ada.getByRole('dialog', { name: 'Playbook for “Offer”' })
  await editor.getByRole('textbox', { name: 'Playbook name' }).fill('First offer')
  await editor.getByRole('textbox', { name: 'Sales guidance' }).fill('Know who decides.')
  await editor.getByRole('checkbox', { name: 'Amount' }).check()
  // With the amount this makes two requirements, and the exceptions ticked next allow a manager to
  // set them aside.
  await editor.getByRole('checkbox', { name: 'Require an open native task or future meeting.' }).check()
  await editor.getByRole('checkbox', { name: 'Allow reviewed manager exceptions' }).check()
  await editor.getByRole('button', { name: 'Publish' }).click()
  await ada.getByText('Amount · Next action').waitFor()

  const customer = await call('bea', 'saveCustomer', { kind: 'COMPANY', name: 'Old Harbour', contact_points: [] })
  const deal = { kind: 'DEAL', customer_id: customer.id, stage_id: pipeline.stages[0].id }
  for (const title of ['Winter passes', 'School trips']) await call('bea', 'saveRecord', { ...deal, title })
  const bea = await visit('/CRM?section=deals', { person: 'bea' }, server)
  type Page = typeof bea
  // Finds a card by the column it is in, so waiting for it also proves its stage. A dialog hides
  // the board behind it from the accessibility tree, hence includeHidden on both lookups.
  const card = (page: Page, stage: string, title: string) =>
    page
      .getByRole('region', { name: stage, includeHidden: true }) // there is a dialog over it
      .getByRole('button', { name: new RegExp(title), includeHidden: true })
  // Lifts the card with Space, moves it one column to the right and drops it with Space. Each key
  // waits until the board shows the effect of the one before, as a key pressed too early would be
  // lost. The checklist is returned as a locator, so the caller does the waiting.
  async function drag(page: Page, title: string) {
    await card(page, 'Enquiry', title).focus()
    await page.keyboard.press('Space')
    await page.locator('.board-card.is-dragged').waitFor()
    await page.keyboard.press('ArrowRight')
    await page.getByRole('region', { name: 'Offer' }).locator('.is-target').waitFor()
    await page.keyboard.press('Space')
    return page.getByRole('dialog', { name: 'Stage entry checklist' })
  }

  // What is missing she gives right there.
  const needs = await drag(bea, 'Winter passes')
  await needs.getByText('Know who decides.').waitFor()
  // While the checklist is open the card must be back in its old column, not left in the stage it
  // could not enter.
  await card(bea, 'Enquiry', 'Winter passes').waitFor()
  // Counting does not wait, so it is done after the checklist text has appeared. Bea gets no way
  // around the requirements although the playbook allows exceptions.
  expect(await needs.getByRole('button', { name: 'Let it pass…' }).count()).toBe(0)
  const move = needs.getByRole('button', { name: 'Move to Offer' })
  await move.click()
  const amount = needs.getByRole('textbox', { name: 'Amount' })
  // Trying to move without an amount must put the cursor in the field that is missing. The focus
  // may follow a moment later, so it is polled inside the page.
  await expect.poll(() => amount.evaluate(field => field === document.activeElement)).toBe(true)
  await amount.fill('41250')
  await needs.getByRole('button', { name: 'Task', exact: true }).click()
  const task = bea.getByRole('dialog', { name: 'Create follow-up task' })
  await task.getByRole('textbox', { name: 'Task title' }).fill('Call Mara')
  await task.getByRole('button', { name: 'Destination list' }).click()
  await bea.getByRole('option', { name: 'Follow-ups' }).first().click()
  await task.getByRole('button', { name: 'Create and connect task' }).click()
  await task.waitFor({ state: 'detached' })
  // The amount typed before the task dialog opened must still be there afterwards, now shown with
  // a separator: 41250 as 41,250.
  expect(await amount.inputValue()).toBe('41,250')
  // The new task fulfils the second requirement, so its group leaves the checklist and the same
  // Move button can now succeed.
  await needs.getByRole('group', { name: 'Next action' }).waitFor({ state: 'detached' })
  await move.click()
  await card(bea, 'Offer', 'Winter passes').waitFor()

  await ada.goto('/CRM?section=deals')
  const exception = await drag(ada, 'School trips')
  await exception.getByRole('button', { name: 'Let it pass…' }).click()
  const reason = ada.getByRole('dialog', { name: 'Let it pass as it is?' })
  await reason.getByRole('textbox', { name: 'Manager exception reason' }).fill('They asked for it in writing')
  await reason.getByRole('button', { name: 'Let it pass' }).click()
  // Bea's page is not reloaded, so the card has to reach her open board by itself. She can then
  // open it and read Ada's reason.
  for (const page of [ada, bea]) await card(page, 'Offer', 'School trips').waitFor()
  await card(bea, 'Offer', 'School trips').click()
  await bea.getByText('They asked for it in writing').waitFor()
})
