import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => void (server = await openCrmServer())) // once the application is built
afterAll(() => server.stop())

test('“Companies with an open deal” names twelve to Ada and three to Bea, who reads fewer deals', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const call = async (person: string, name: string, input: object) =>
    (await ask(ada, person, `/functions/${name}`, input)).data
  const { stages } = await call('ada', 'configurePipeline', {
    name: 'Sales',
    stages: [
      { key: 'new', name: 'New', category: 'OPEN', probability: 10 },
      { key: 'won', name: 'Won', category: 'WON', probability: 100 },
    ],
  })
  const add = async (person: string, name: string, kind = 'COMPANY', stage_id = stages[0].id) => {
    const { id: customer_id } = await call(person, 'saveCustomer', { kind, name })
    await call(person, 'saveRecord', { kind: 'DEAL', title: 'Berth', customer_id, stage_id })
  }
  for (let at = 1; at <= 9; at++) await add('ada', `Harbour ${at}`)
  for (const name of ['Baran', 'Mira', 'Kordon']) await add('bea', name)
  await add('ada', 'Ten Oars', 'COMPANY', stages[1].id)
  await add('ada', 'Sara', 'PERSON')

  await ada.goto('/CRM?section=segments')
  await ada.getByRole('main').getByRole('button', { name: 'New customer segment' }).click()
  const editor = ada.getByRole('dialog', { name: 'New customer segment' })
  await editor.getByRole('textbox', { name: 'Name' }).fill('Companies with an open deal')
  await editor.getByRole('combobox', { name: 'Who sees it' }).click()
  await ada.getByRole('option', { name: 'Everybody' }).click()
  await editor.getByRole('button', { name: 'Add condition', exact: true }).click()
  await editor.getByRole('button', { name: 'Choose a condition' }).click()
  await ada.getByRole('option', { name: 'Kind' }).click()
  await editor.getByRole('button', { name: 'Kind · Person' }).click()
  await ada.getByRole('option', { name: 'Company' }).click()
  await editor.getByRole('button', { name: 'deal', exact: true }).click()
  await editor.getByRole('combobox', { name: 'Deal outcome' }).click()
  await ada.getByRole('option', { name: 'Open' }).click()
  await editor.getByRole('button', { name: 'Save' }).click()
  await editor.waitFor({ state: 'detached' })
  await ada.getByRole('heading', { name: /12 customers match your access/ }).waitFor()

  const bea = await visit('/CRM?section=segments', { person: 'bea' }, server)
  await bea.getByRole('heading', { name: /3 customers match your access/ }).waitFor()
  expect(await bea.getByRole('button', { name: 'Edit segment' }).count()).toBe(0)
  // What she adds shows at once.
  await add('bea', 'Lighthouse')
  await bea.getByRole('link', { name: 'Lighthouse' }).waitFor()
  await bea.getByRole('heading', { name: /4 customers match your access/ }).waitFor()
})

test('Ada reads on while Bea sends segments that are nested a thousand deep', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  let customers: object = { operator: 'AND', conditions: [] }
  for (let depth = 0; depth < 1000; depth++) customers = { operator: 'NOT', conditions: [customers] }
  const deep = { name: 'Deep', visibility: 'WORKSPACE', definition: { customers, records: [] } }
  const sent = Promise.all(Array.from({ length: 50 }, () => ask(ada, 'bea', '/functions/saveSegment', deep)))
  await ada.goto('/CRM?section=segments')
  await ada.getByRole('heading', { name: /match your access/ }).waitFor()
  expect(new Set(await sent)).toEqual(new Set([400]))
})
