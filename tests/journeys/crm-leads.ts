/*
 * Checks how leads find their owner: through a territory and a scoring rule, or by taking turns.
 * Each test starts a server of its own, because the rules it sets apply to later leads and would
 * disturb the others. Ada sets the rules and adds the leads; Bea's pages then show whether the
 * lead, its deadline or its contact has reached her. Rules have to be saved before the lead they
 * should act on.
 */
import { onTestFinished, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

test('a customer gets a territory, a rule scores its lead, and whoever answers for it there gets the lead', async () => {
  const server = await openCrmServer()
  onTestFinished(() => server.stop())
  const ada = await visit('/CRM?section=customer-governance', { person: 'ada' }, server)
  // Looked up anew at each use, so it stands for whichever dialog is open, also after moving to
  // another page.
  const dialog = ada.getByRole('dialog')
  await ada.getByRole('button', { name: 'Add territory' }).click()
  await dialog.getByRole('textbox', { name: 'Name', exact: true }).fill('North')
  await dialog.getByRole('button', { name: 'Publish' }).click()
  await ada.getByText('North').waitFor()

  await ada.goto('/CRM?section=companies&customer=linden')
  await ada.getByRole('button', { name: 'Change lifecycle and territory' }).click()
  await dialog.getByRole('combobox', { name: 'Territory' }).click()
  await ada.getByRole('option', { name: 'North' }).click()
  await dialog.getByLabel('Responsible colleague').click()
  // Bea becomes responsible for this customer here, which is what the scoring rule later draws on
  // to recommend an owner.
  await ada.getByRole('option', { name: /Bea/ }).click()
  await dialog.getByRole('textbox', { name: 'Reason for change' }).fill('Bea knows them.')
  await dialog.getByRole('button', { name: 'Save assignment' }).click()
  await ada.getByRole('region', { name: 'Lifecycle and territory' }).getByText('North').waitFor()

  await ada.goto('/CRM?section=lead-scoring')
  await ada.getByRole('button', { name: 'New scoring rule' }).click()
  await dialog.getByRole('textbox', { name: 'Name', exact: true }).fill('Qualified')
  // Besides giving points, the rule should suggest whoever answers for the customer. Without this
  // there would be no assignment to apply.
  await dialog.getByRole('checkbox', { name: /Recommend the owner/ }).check()
  await dialog.getByRole('button', { name: 'Publish' }).click()
  await ada.getByText('Version 1').waitFor()

  // Saved as qualified and for the same customer, so that both the rule and the territory have
  // something to match.
  const lead = { kind: 'LEAD', title: 'Weekend boats', customer_id: 'linden', status: 'QUALIFIED' }
  const { id } = (await ask(ada, 'ada', '/functions/saveRecord', lead)).data
  await ada.goto(`/CRM?section=leads&record=${id}`)
  const score = ada.getByRole('region', { name: 'Score' })
  await score.getByRole('button', { name: 'Evaluate' }).click()
  await score.getByText('Status is Qualified').waitFor()
  // Neither the condition nor the points were typed in, so both come from what the dialog offers
  // for a new rule.
  await score.getByText('+10').waitFor()
  await score.getByRole('checkbox', { name: /I reviewed this evaluation/ }).check()
  await score.getByRole('button', { name: 'Apply reviewed assignment' }).click()
  // The recommendation goes away once it has been applied, which shows that the page is done
  // before Bea looks.
  await score.getByRole('region', { name: 'Recommended owner' }).waitFor({ state: 'detached' })

  // The handover has to reach Bea as a message too, not just as a changed field.
  const bea = await visit('/Inbox', { person: 'bea' }, server)
  await bea
    .getByText(/handed this to you/)
    .first()
    .waitFor()
})

test('a new lead goes to whose turn it is, who has an hour to answer, and whoever added it goes on reading it', async () => {
  const server = await openCrmServer()
  onTestFinished(() => server.stop())
  const ada = await visit('/CRM?section=lead-distribution', { person: 'ada' }, server)
  await ada.getByLabel('In turn').click()
  // Bea is the one colleague chosen, so the next lead must be hers whatever the order of turns.
  await ada.getByRole('option', { name: /Bea/ }).click()
  await ada.keyboard.press('Escape')
  await ada.getByRole('textbox', { name: 'Response deadline (minutes)' }).fill('60')
  await ada.getByRole('combobox', { name: 'Service hours' }).click()
  // With service hours around the clock, the hour starts to run no matter when the test is run.
  await ada.getByRole('option', { name: 'Open 24 hours every day' }).click()
  await ada.getByRole('button', { name: 'Save' }).click()
  // The draft is gone once the settings are saved. Adding the lead earlier could let it slip past
  // the new rule.
  await ada.getByRole('button', { name: 'Discard draft' }).waitFor({ state: 'detached' })

  // Names no owner, which leaves the choice to the distribution.
  const lead = { kind: 'LEAD', title: 'Weekend boats', customer_id: 'linden' }
  const { id } = (await ask(ada, 'ada', '/functions/saveRecord', lead)).data
  const bea = await visit(`/CRM?section=leads&record=${id}`, { person: 'bea' }, server)
  const deadline = bea.getByRole('region', { name: 'Response deadline' })
  await deadline.getByText(/^Due/).waitFor()
  // Ada no longer has the lead herself, but she must still be able to open it and see Bea's name.
  await ada.goto(`/CRM?section=leads&record=${id}`)
  await ada.getByText('Bea').first().waitFor()

  await bea.getByRole('button', { name: 'Status: New' }).click()
  // Moving the lead on from New counts as the answer, so the deadline changes from "Due" to
  // "Answered".
  await bea.getByRole('menuitemradio', { name: 'Contacted' }).click()
  await deadline.getByText(/^Answered/).waitFor()
})

test('whoever gets a lead in turn looks after the contact who was added for it', async () => {
  const server = await openCrmServer()
  onTestFinished(() => server.stop())
  // No response time is set, as this test is about who gets the contact and not about deadlines.
  const hours = { serviceCalendar: { mode: 'WORKSPACE' }, timezone: 'UTC', responseMinutes: null }
  await server.call('saveLeadDistribution', { ...hours, user_emails: ['bea@example.com'] })
  const ada = await visit('/CRM?section=leads', { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'Add lead' }).first().click()
  const lead = ada.getByRole('dialog', { name: 'Add lead' })
  await lead.getByRole('textbox', { name: 'Title' }).fill('Weekend boats')
  await lead.getByRole('combobox', { name: 'Customer' }).click()
  await ada.getByRole('option', { name: 'Add a contact' }).click()
  // Opens on top of the lead's dialog, so both are told apart by name.
  const contact = ada.getByRole('dialog', { name: 'Add contact' })
  await contact.getByRole('textbox', { name: 'Name' }).fill('Tove')
  await contact.getByRole('button', { name: 'Save' }).click()
  // The new contact must be chosen in the lead before it is saved, or the two would not be
  // connected.
  await lead.getByText('Tove').waitFor()
  await lead.getByRole('button', { name: 'Save' }).click()
  await lead.waitFor({ state: 'detached' })

  const bea = await visit('/CRM?section=contacts', { person: 'bea' }, server)
  await bea.getByText('Tove').first().click()
  // Ada added Tove, and did so before the lead had an owner. That Bea may edit shows that the
  // contact followed the lead to her.
  await bea.getByRole('button', { name: 'Edit', exact: true }).waitFor()
})
