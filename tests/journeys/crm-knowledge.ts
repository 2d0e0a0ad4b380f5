/*
 * Follows a help document through its whole use: Ada approves it for a queue and publishes it, Bea
 * connects it to a ticket, and a stranger finds it in the public articles. Then the document is
 * edited, which must call for a new review inside while the public text stays as it was released.
 * The order matters, since the edit has to come after both the release and the connection.
 */
import { expect, onTestFinished, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

test('a reviewed document answers tickets, and strangers read it as it was published', async () => {
  const server = await openCrmServer()
  // Registered right after the start, so the server is stopped even if a later step fails.
  onTestFinished(() => server.stop())
  const ada = await visit('/CRM?section=knowledge', { person: 'ada' }, server)
  // The queue links the two halves: the guidance is ticked for Support, and the ticket is filed
  // there by its ID.
  const queue = (await ask(ada, 'ada', '/functions/configureQueue', { name: 'Support', timezone: 'UTC' })).data
  const doc = (
    await ask(ada, 'ada', '/functions/createDoc', {
      scope_type: 'WORKSPACE',
      scope_id: 'workspace',
      title: 'The gate stays closed',
      body_rich: '<p>Hold the card flat.</p>',
    })
  ).data.doc

  await ada.getByRole('button', { name: 'Add guidance' }).click()
  const dialog = ada.getByRole('dialog')
  await dialog.getByRole('combobox', { name: 'Document' }).click()
  await ada.getByRole('option', { name: 'The gate stays closed' }).click()
  // The text has to be on screen before Ada confirms that she has checked it.
  await dialog.getByText('Hold the card flat.').waitFor()
  await dialog.getByRole('checkbox', { name: 'Support' }).check()
  await dialog.getByRole('checkbox', { name: 'I have checked this document' }).check()
  await dialog.getByRole('button', { name: 'Save guidance' }).click()
  await dialog.waitFor({ state: 'detached' })

  await ada.getByRole('button', { name: 'The gate stays closed' }).click()
  const aside = ada.getByRole('complementary', { name: 'The gate stays closed' })
  await aside.getByRole('checkbox', { name: 'I reviewed this complete text' }).check()
  await aside.getByRole('button', { name: 'Publish approved release' }).click()
  await ada.getByRole('button', { name: 'Revoke release' }).waitFor()

  const ticket = { kind: 'TICKET', title: 'It stays shut', customer_id: 'linden', queue_id: queue.id }
  const { id } = (await ask(ada, 'bea', '/functions/saveRecord', ticket)).data
  const bea = await visit(`/CRM?section=tickets&record=${id}`, { person: 'bea' }, server)
  const knowledge = bea.getByRole('region', { name: 'Knowledge for this ticket' })
  await knowledge.getByRole('button', { name: 'The gate stays closed' }).click()
  await knowledge.getByRole('button', { name: 'Review and connect guidance' }).click()
  await bea.getByRole('checkbox', { name: 'I reviewed the current guidance' }).check()
  await bea.getByRole('button', { name: 'Connect original document' }).click()
  await knowledge.getByText('already in the ticket’s connected work').waitFor()

  // Names the revision that createDoc returned, which is still the current one because nothing in
  // between edits the text.
  const changed = { doc_id: doc.id, base_revision: doc.revision, body_rich: '<p>Call Ben at home.</p>' }
  await ask(ada, 'ada', '/functions/updateDoc', changed)
  // Bea's ticket is still open, and the warning has to appear there without a reload.
  await knowledge.getByText('Review required', { exact: true }).waitFor()

  // No person is given, so the page is read as somebody who is not signed in.
  const sara = await visit('/Knowledge/workspace', {}, server)
  await sara.getByRole('searchbox', { name: 'Search articles' }).fill('card')
  await sara.getByRole('article').getByText('Hold the card flat.').waitFor()
  // Counted after the released text has appeared, since count() does not wait and would find
  // nothing on an empty page.
  expect(await sara.getByText('Call Ben').count()).toBe(0)
})
