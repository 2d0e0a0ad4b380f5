/*
 * Follows one website inquiry from the visitor's message to a lead in the CRM. Una assigns it to a
 * workspace and to Ada, who turns it into a lead and adds the company on the way. Both pages are
 * open before the message is sent and are not reloaded, so each step also has to reach the other
 * person's screen.
 */
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { startPlatform } from '#tests/platform.ts'

test('what a visitor of the website writes is passed on to somebody, who makes a lead of it', async () => {
  const server = await startPlatform({ PREVIEW_ACCOUNTS: '*' })
  const ada = await visit('/CRM?section=discovery', { person: 'ada' }, server)
  await ada.getByText('No unassigned platform inquiries.').waitFor()
  const una = await visit('/PlatformAdmin?management=inquiries', { person: 'una' }, server)
  // Contains markup on purpose; near the end it has to show up as the plain text the visitor
  // typed.
  const message = 'How much is it for 40 people?\n<img src=x onerror=alert(1)>'
  await ask(una, 'nobody', '/marketing/site/messages', {
    name: 'Nil Yaman',
    company: 'Oak Interiors',
    email: 'nil@example.com',
    message,
    team_size: '40',
  })
  await una.getByRole('button', { name: 'Nil Yaman' }).click()
  const form = una.getByRole('dialog')
  await form.getByRole('combobox', { name: 'Original workspace destination' }).click()
  // Options are looked for on the whole page, not inside the dialog.
  await una.getByRole('option', { name: 'Example' }).click()
  await form.getByRole('combobox', { name: 'Original internal CRM manager' }).click()
  await una.getByRole('option', { name: 'Ada' }).click()
  await form.getByText('I reviewed this original inquiry').click()
  await form.getByRole('button', { name: 'Assign original inquiry' }).click()
  await form.waitFor({ state: 'detached' })

  await ada.getByRole('button', { name: 'Make a lead or ticket' }).click()
  const intake = ada.getByRole('dialog')
  await intake.getByRole('combobox', { name: 'Destination' }).click()
  await ada.getByRole('option', { name: 'Lead' }).click()
  await intake.getByRole('combobox', { name: 'Customer' }).click()
  await ada.getByRole('option', { name: 'Add a company' }).click()
  // Named, because the intake dialog is open at the same time.
  const customer = ada.getByRole('dialog', { name: 'Add company' })
  // inputValue() reads once without waiting for a certain value, so it is polled until the
  // visitor's company is filled in.
  await expect.poll(() => customer.getByRole('textbox', { name: 'Name' }).inputValue()).toBe('Oak Interiors')
  await customer.getByRole('button', { name: 'Save' }).click()
  await customer.waitFor({ state: 'detached' })
  await intake.getByRole('textbox', { name: 'Record title' }).fill('Oak: 40 people')
  await intake.getByText('I reviewed the original inquiry').click()
  await intake.getByRole('button', { name: 'Create original CRM destination' }).click()

  await ada.getByRole('heading', { name: 'Oak: 40 people' }).waitFor()
  // Matches only if the tag is displayed as text; had it been rendered as an image, there would be
  // no such words.
  await ada.getByRole('region', { name: 'Original inquiry' }).getByText('<img src=x').waitFor()
  await una.getByRole('tab', { name: 'All' }).click()
  await una.getByRole('row', { name: 'Nil Yaman' }).getByText('Became a lead or ticket').waitFor()
})
