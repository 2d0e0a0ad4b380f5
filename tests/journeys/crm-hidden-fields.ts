import { afterAll, beforeAll, expect, test } from 'vitest'
import { openServer } from '#tests/app.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openServer>>
beforeAll(async () => {
  server = await openServer({ PREVIEW_ACCOUNTS: '*' })
})
afterAll(() => server?.stop())

test('a field that Ada hides from a role leaves the open board of its people, its sums and its filters', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const call = async (name: string, input: object) => (await ask(ada, 'ada', `/functions/${name}`, input)).data
  await call('saveRole', {
    role_id: 'workspace-user',
    name: 'User',
    preset: 'user',
    color: '#112233',
    permissions: { 'crm.access': true },
    is_default: true,
  })
  const { stages } = await call('configurePipeline', {
    name: 'Sales',
    stages: [{ key: 'new', name: 'New', category: 'OPEN', probability: 50 }],
  })
  const { id: customer_id } = await call('saveCustomer', { kind: 'COMPANY', name: 'Linden', contact_points: [] })
  const deal = { kind: 'DEAL', title: 'Ten oars', customer_id, stage_id: stages[0].id, amount: '4711', currency: 'EUR' }
  const { id: record_id } = await call('saveRecord', deal)
  await call('assignRecord', { record_id, owner_email: 'bea@example.com' })

  const bea = await visit('/CRM?section=deals', { person: 'bea' }, server)
  await bea.getByText('Ten oars').waitFor()
  const amounts = bea.getByText(/4,711/)
  await expect.poll(() => amounts.count()).toBe(2) // the card, and the sum of its column

  await ada.goto('/CRM?section=field-policy')
  await ada.getByRole('combobox', { name: 'Workspace role' }).click()
  await ada.getByRole('option', { name: 'User' }).click()
  await ada.getByRole('checkbox', { name: 'Amount: View' }).uncheck()
  expect(await ada.getByRole('checkbox', { name: 'Amount: Edit' }).isDisabled()).toBe(true)
  await ada.getByRole('button', { name: 'Save field access' }).click()
  await expect.poll(() => ada.getByRole('button', { name: 'Save field access' }).isDisabled()).toBe(true)
  expect(await ada.getByRole('checkbox', { name: 'Amount: View' }).isChecked()).toBe(false)
  await expect.poll(() => amounts.count()).toBe(0)
  await bea.getByText('Ten oars').waitFor()
  await bea.getByRole('button', { name: /^Sort/ }).click()
  await bea.getByRole('menuitemradio', { name: 'Title' }).waitFor()
  expect(await bea.getByRole('menuitemradio', { name: 'Amount' }).count()).toBe(0)
  await bea.keyboard.press('Escape')
  await bea.getByRole('button', { name: 'Filters' }).click()
  await bea.getByRole('combobox', { name: 'Owner' }).waitFor()
  expect(await bea.getByRole('combobox', { name: 'Currency' }).count()).toBe(0)
  await bea.goto(`/CRM?section=deals&record=${record_id}`)
  await bea.getByRole('heading', { name: 'Ten oars' }).waitFor()
  await bea.waitForLoadState('networkidle')
  expect(await bea.getByText(/4,711|Amount/).count()).toBe(0)
})

test('Ada drafts three properties together, simulates them, and publishes two', async () => {
  const ada = await visit('/CRM?section=growth-configuration', { person: 'ada' }, server)
  await ada.getByRole('textbox', { name: 'Draft name' }).fill('For the harbour')
  const label = ada.getByRole('textbox', { name: 'Configuration label' })
  for (const name of ['Region', 'Berths', 'Crane']) {
    await label.fill(name)
    await label.press('Enter')
  }
  await ada.getByRole('button', { name: 'Remove: Crane' }).waitFor()
  await ada.getByRole('button', { name: 'Save configuration draft' }).click()
  // What was saved is tried out at once.
  for (const name of ['Region', 'Crane']) await ada.getByRole('checkbox', { name }).check()
  await ada.getByRole('button', { name: 'Publish selected changes' }).click()
  await ada.getByRole('checkbox', { name: /Region.*Published/ }).waitFor()
  expect(await ada.getByRole('checkbox', { name: 'Berths' }).isChecked()).toBe(false)
  const properties = await ask(ada, 'ada', '/entities/CrmProperty/filter', { sort: 'name' })
  expect(properties.map(({ name }: { name: string }) => name)).toEqual(['Crane', 'Region'])
})
