/*
 * Lets two tickets compete for an agent who has room for one. Both are evaluated, on a page each,
 * while Bea is still free, and then applied in turn, so the second rests on an evaluation that is
 * out of date. The order is essential: Bea must be available and online before the evaluations,
 * and the first assignment must have arrived before the second is tried.
 */
import { expect, onTestFinished, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

test('of two tickets that are routed to Bea at once she gets the one for which she has room, and the other is evaluated again', async () => {
  const server = await openCrmServer()
  // Registered as soon as the server runs, so it is stopped even if a later step fails.
  onTestFinished(() => server.stop())
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const call = async (person: string, name: string, input: object) =>
    (await ask(ada, person, `/functions/${name}`, input)).data
  const queue = await call('ada', 'configureQueue', { name: 'Machines', timezone: 'UTC' })
  await call('bea', 'updateAvailability', { status: 'AVAILABLE', note: '' })
  const bea = await visit('/CRM?section=tickets', { person: 'bea' }, server) // she is online

  await ada.goto('/CRM?section=service-routing')
  await ada.getByRole('button', { name: 'New routing configuration' }).click()
  const editor = ada.getByRole('dialog', { name: 'New routing configuration' })
  await editor.getByRole('textbox', { name: 'Name', exact: true }).fill('Machines')
  await editor.getByRole('combobox', { name: 'Original support queue' }).click()
  await ada.getByRole('option', { name: 'Machines' }).click()
  await editor.getByRole('textbox', { name: 'Required skills' }).fill('coins')
  await editor.getByRole('button', { name: 'Add agent' }).click()
  const agent = editor.getByRole('group', { name: 'Agent 1' })
  await agent.getByRole('combobox', { name: 'Choose permitted member' }).click()
  await ada.getByRole('option', { name: /Bea/ }).click()
  // The queue asks for coins and Bea has Coins, Persian. She is still recommended, so the case of
  // the letters does not count and the comma separates two skills.
  await agent.getByRole('textbox', { name: 'Skills' }).fill('Coins, Persian')
  await agent.getByRole('textbox', { name: 'Maximum open tickets' }).fill('1')
  await editor.getByRole('button', { name: 'Publish' }).click()
  await ada.getByText('Version 1 · Machines · Agents: 1').waitFor()

  const routed: { page: typeof ada; section: ReturnType<typeof ada.getByRole> }[] = []
  for (const title of ['Coins are stuck', 'No change']) {
    const ticket = { kind: 'TICKET', title, customer_id: 'linden', queue_id: queue.id }
    const { id } = await call('ada', 'saveRecord', ticket)
    // The first ticket uses Ada's page and the second gets a new one, so that both evaluations
    // stay open side by side.
    const page = routed.length ? await visit('about:blank', { person: 'ada' }, server) : ada
    await page.goto(`/CRM?section=tickets&record=${id}`)
    const section = page.getByRole('region', { name: 'Support routing and handoff' })
    await section.getByRole('button', { name: 'Save current evaluation' }).click()
    await section.getByText('Recommended owner').waitFor()
    // Both tickets get to this point before either is applied, so both read 0 of 1.
    await section.getByText('0 of 1').waitFor()
    await section.getByRole('checkbox', { name: /^I reviewed/ }).check()
    routed.push({ page, section })
  }
  const [first, second] = routed
  // The second one has not heard of the first yet.
  await second!.page.route('**/functions/listRoutings', () => {})
  await first!.section.getByRole('button', { name: 'Apply reviewed assignment' }).click()
  await bea.getByText('Coins are stuck').first().waitFor()
  await second!.section.getByRole('button', { name: 'Apply reviewed assignment' }).click()
  await second!.section.getByText('Something has changed since this was evaluated.').waitFor()
  await second!.page.unroute('**/functions/listRoutings')
  // With the requests let through again, the reload fetches the present state. The section can
  // still be used, as its locator is looked up anew.
  await second!.page.reload()
  await second!.section.getByRole('button', { name: 'Save current evaluation' }).click()
  await second!.section.getByText('No eligible agent').first().waitFor()
  await second!.section.getByText('At capacity').first().waitFor()
  // Bea now has 1 of 1, so the second ticket must not have reached her page.
  expect(await bea.getByText('No change').count()).toBe(0)
})
