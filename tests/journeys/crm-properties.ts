/*
 * Drives the CRM's custom properties in browser pages, and sends requests straight to the server
 * where setup or a second writer needs no page. The tests share one server, opened before the
 * first and stopped after the last, so a property that one test publishes is still there for the
 * next. A page is opened for one person, and requests can be sent through it on behalf of another.
 * Most steps wait for something visible, and this waiting is what keeps them in order.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
afterAll(() => server.stop())
const linden = '/CRM?section=companies&customer=linden'

test('a property that Ada adds is there for Bea, and its history names who has filled it in', async () => {
  const ada = await visit('/CRM?section=custom-properties', { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'Add property' }).click()
  // A locator is looked up anew at each use, so this one serves whichever dialog is open: the new
  // property here, its history and its editor later. That works only while a single dialog is open
  // at a time.
  const dialog = ada.getByRole('dialog')
  await dialog.getByRole('textbox', { name: 'Name', exact: true }).fill('Region')
  await dialog.getByRole('combobox', { name: 'Type' }).click()
  await ada.getByRole('option', { name: 'Dropdown' }).click()
  await dialog.getByRole('textbox', { name: 'Option 1' }).fill('North')
  // The keyboard types into whatever has the focus, so this needs Enter to have opened a second
  // option and moved the focus into it.
  await ada.keyboard.press('Enter')
  await ada.keyboard.type('South')
  await dialog.getByRole('button', { name: 'Publish' }).click()
  await dialog.waitFor({ state: 'detached' })

  // Bea looks after a customer of her own.
  const { data } = await ask(ada, 'bea', '/functions/saveCustomer', { kind: 'COMPANY', name: 'Elm' })
  const elm = `/CRM?section=companies&customer=${data.id}`
  const bea = await visit(elm, { person: 'bea' }, server)
  await ada.goto(elm)
  // Ada's page must have loaded without a value before Bea chooses one. Nothing reloads it
  // afterwards, so North can reach the row below only as a live update.
  await ada.getByRole('button', { name: 'Add: Region' }).waitFor()
  await bea.getByRole('button', { name: 'Add: Region' }).click()
  await bea.getByRole('menuitemradio', { name: 'North' }).click()
  const row = ada.getByRole('listitem').filter({ hasText: 'Region' })
  await row.getByText('North').waitFor()
  await row.hover()
  await row.getByRole('button', { name: 'History: Region' }).click()
  await dialog.getByRole('listitem').filter({ hasText: 'North' }).getByText('Bea').waitFor()

  // With another name it is another option: who has the former one keeps it, and is still found by it.
  await ada.goto('/CRM?section=custom-properties')
  await ada.getByRole('button', { name: 'Region' }).click()
  await dialog.getByRole('textbox', { name: 'Option 1' }).fill('Coast')
  // The 1 is Elm, the one customer for whom North was chosen above.
  await dialog.getByText('“North” is no longer offered. Where it is chosen, it stays: 1').waitFor()
  await dialog.getByRole('button', { name: 'Publish' }).click()
  await dialog.waitFor({ state: 'detached' })
  await ada.goto('/CRM?section=companies')
  await ada.getByRole('button', { name: 'Filters' }).click()
  await ada.getByRole('combobox', { name: 'Region' }).click()
  await ada.getByRole('option', { name: 'Former option: North' }).click()
  await ada.keyboard.press('Escape')
  await ada.getByRole('button', { name: 'Remove filter: Region: North' }).waitFor()
  await ada.getByRole('link', { name: 'Elm' }).waitFor()
  // count does not wait, so it would also give 0 for a list that is still loading. The filter and
  // Elm have to be seen first.
  expect(await ada.getByRole('link', { name: 'Linden' }).count()).toBe(0)
})

test('two who change the same property of one customer are told of each other, and keep what they have typed', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const property = { name: 'Fleet size', type: 'number', target: 'CUSTOMER', visibility: 'SHARED', publish: true }
  const { data } = await ask(ada, 'ada', '/functions/configureProperty', property)
  // Names one property of one customer. It is both the key under which a value is saved and the
  // query that reads it back.
  const value = { target_kind: 'CrmCustomer', target_id: 'linden', property_id: data.id }
  await ask(ada, 'ada', '/functions/saveProperty', { ...value, value: 8 })
  await ada.goto(linden)
  const row = ada.getByRole('listitem').filter({ hasText: 'Fleet size' })
  await row.getByText('8').waitFor()
  await row.hover()
  await row.getByRole('button', { name: 'Edit: Fleet size' }).click()
  const field = ada.getByRole('dialog').getByRole('textbox', { name: 'Fleet size' })
  await field.fill('12')
  // The write of 9 changes a value that exists, so it carries the revision read here. The write of
  // 8 had none to name.
  const { data: rows } = await ask(ada, 'ada', '/functions/readProperties', value)
  const { revision } = rows.find((each: { field: { own: { id: string } } }) => each.field.own.id === data.id)
  await ask(ada, 'ada', '/functions/saveProperty', { ...value, value: 9, revision })
  await ada.getByText('Somebody else has changed this to “9”').waitFor()
  // 12 was typed over 8, and 9 was stored meanwhile. The notice leaves the field alone, and saving
  // then puts 12 in place of 9.
  expect(await field.inputValue()).toBe('12')
  await ada.getByRole('button', { name: 'Save value' }).click()
  await row.getByText('12').waitFor()
})

test('a formula that needs itself by way of another is refused in plain words', async () => {
  const ada = await visit('/CRM?section=custom-properties', { person: 'ada' }, server)
  const computed = { type: 'formula', target: 'CUSTOMER', visibility: 'SHARED', publish: true }
  // Without a property the formula is the constant 1, with one it is that property plus 1. Income
  // is defined first, because Profit refers to it by the key income.
  const define = (name: string, property?: string) =>
    ask(ada, 'ada', '/functions/configureProperty', {
      ...computed,
      name,
      formula: property ? { op: 'ADD', args: [{ property }, { literal: '1' }] } : { literal: '1' },
    })
  await define('Income')
  await define('Profit', 'income')
  await ada.getByRole('button', { name: 'Income' }).click()
  const dialog = ada.getByRole('dialog')
  await dialog.getByRole('combobox', { name: 'Calculation' }).click()
  // Profit already reads Income, so an addition in Income that takes Profit as its input closes
  // the circle. With exact, options whose names merely contain these letters do not match.
  await ada.getByRole('option', { name: 'Add', exact: true }).click()
  await dialog.getByRole('combobox', { name: 'Input 1' }).click()
  await ada.getByRole('option', { name: 'Profit' }).click()
  await dialog.getByRole('button', { name: 'Publish' }).click()
  await dialog.getByText('This formula would need itself: Income → Profit → Income.').waitFor()
})

test('Ada defines machines with a serial number, adds one, and names it in a deal', async () => {
  const ada = await visit('/CRM?section=custom-properties&of=OBJECTS', { person: 'ada' }, server)
  const dialog = ada.getByRole('dialog')
  await ada.getByRole('button', { name: 'Add custom object' }).click()
  await dialog.getByRole('textbox', { name: 'Name', exact: true }).fill('Machine')
  await dialog.getByRole('button', { name: 'Save' }).click()
  // The next dialog matches the same locator and has a Name field too, so without this wait the
  // text could land in the one that is closing.
  await dialog.waitFor({ state: 'detached' })
  await ada.getByRole('button', { name: 'Add property' }).first().click()
  await dialog.getByRole('textbox', { name: 'Name', exact: true }).fill('Serial number')
  await dialog.getByRole('button', { name: 'Publish' }).click()
  await dialog.waitFor({ state: 'detached' })
  await ada.getByRole('textbox', { name: 'New entry' }).fill('Press 7')
  await ada.keyboard.press('Enter')
  await ada.getByRole('link', { name: 'Press 7' }).click()
  await ada.getByRole('button', { name: 'Add: Serial number' }).click()
  await dialog.getByRole('textbox', { name: 'Serial number' }).fill('KH-1042')
  await ada.keyboard.press('Enter')
  await ada.getByText('KH-1042').waitFor()

  const machine = { name: 'Machine', type: 'relationship', target: 'RECORD', visibility: 'SHARED', publish: true }
  await ask(ada, 'ada', '/functions/configureProperty', machine)
  const lead = { kind: 'LEAD', title: 'New belts', customer_id: 'linden' }
  const { data } = await ask(ada, 'ada', '/functions/saveRecord', lead)
  await ada.goto(`/CRM?section=leads&record=${data.id}`)
  await ada.getByRole('button', { name: 'Add: Machine' }).click()
  await dialog.getByRole('combobox', { name: 'Original resource type' }).click()
  await ada.getByRole('option', { name: 'Custom object' }).click()
  await dialog.getByRole('combobox', { name: 'Machine' }).click()
  await ada.getByRole('option', { name: 'Press 7' }).click()
  await dialog.getByRole('button', { name: 'Save value' }).click()
  // Following the link to the serial number shows that the value points to the entry made above
  // and does not just repeat its name.
  await ada.getByRole('link', { name: 'Press 7' }).click()
  await ada.getByText('KH-1042').waitFor()
})
