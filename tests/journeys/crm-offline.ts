/*
 * Takes CRM records and visit notes through encrypted files and back, with and without a
 * connection. The first two tests edit records in an offline pack and sync them, once smoothly and
 * once against a change made meanwhile by somebody else; the third keeps a journal that comes back
 * only from its file. All share one server, so each test adds deals under titles of its own or
 * needs none. Where a page is reloaded offline, `keepFiles` has to run before the connection is
 * cut.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'
import { keepFiles } from '#tests/keepFiles.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
afterAll(() => server?.stop())

type Page = Awaited<ReturnType<typeof visit>>

const passphrase = 'seven boats on a green lake'

/** Adds deals that Bea may edit too. */
async function addDeals(page: Page, titles: string[]) {
  // Acts as Ada whoever's page is passed, so she is the one who creates and shares the deals.
  const call = async (name: string, input: object) => (await ask(page, 'ada', `/functions/${name}`, input)).data
  const stage = { key: 'offer', name: 'Offer', category: 'OPEN', probability: 50 }
  // The first title names the pipeline, so the list must not be empty.
  const { stages } = await call('configurePipeline', { name: `Sales of ${titles[0]}`, stages: [stage] })
  for (const title of titles) {
    const deal = await call('saveRecord', { kind: 'DEAL', title, customer_id: 'linden', stage_id: stages[0].id })
    // Without this share Bea could neither see the deals in the first test nor rename one in the
    // second.
    await call('shareRecord', { record_id: deal.id, reader_emails: [], editor_emails: ['bea@example.com'] })
  }
}

test('somebody takes deals along, changes one without a connection, and the others see it once she is back', async () => {
  // Only the tests that reload without a connection ask for `worker`; the second one stays online
  // and does without.
  const ada = await visit('about:blank', { person: 'ada', worker: true }, server)
  await addDeals(ada, ['Spring order', 'Summer order', 'Autumn order'])
  await ada.goto('/CRM?section=locale')
  for (const title of ['Spring', 'Summer', 'Autumn'])
    await ada.getByRole('checkbox', { name: `${title} order` }).check()
  await ada.getByRole('checkbox', { name: /^I approve/ }).check()
  await ada.getByRole('button', { name: 'Prepare offline pack' }).click()
  await ada.getByText('Expires:').waitFor()
  await ada.getByLabel('File passphrase').first().fill(passphrase)
  // The wait starts before the click, or the event could be missed. It is awaited later, because
  // awaiting it here would block the click that causes it.
  const download = ada.waitForEvent('download')
  await ada.getByRole('button', { name: 'Save encrypted records' }).click()
  const file = await (await download).path()

  await keepFiles(ada)
  await ada.context().setOffline(true)
  // The reload drops what the page held in memory, so the deals have to come out of the file.
  await ada.reload()
  // The passphrase goes in first, because handing over the file is what starts the opening.
  await ada.getByLabel('File passphrase').first().fill(passphrase)
  await ada.getByLabel('Open encrypted records').setInputFiles(file)
  // The new title still contains 'Spring order', so this filter keeps finding the same card after
  // the edit.
  const deal = ada.getByRole('article').filter({ hasText: 'Spring order' })
  await deal.getByRole('combobox', { name: 'Offline edit' }).click()
  await ada.getByRole('option', { name: 'Change title' }).click()
  await deal.getByRole('textbox').fill('Spring order, twice')

  // The edit was made offline; syncing needs the server again.
  await ada.context().setOffline(false)
  await deal.getByRole('checkbox').check()
  await deal.getByRole('button', { name: 'Sync with conflict check' }).click()
  await ada.getByText('Your change is in the CRM').first().waitFor()
  await ada.getByRole('button', { name: 'Open the CRM' }).click()
  await ada.getByRole('heading', { name: 'Language and display' }).waitFor()

  const bea = await visit('/CRM?section=deals', { person: 'bea' }, server)
  await bea.getByText('Spring order, twice').waitFor()
  // Exactly one: the sync has neither lost nor doubled a deal that was not changed.
  expect(await bea.getByText('Autumn order').count()).toBe(1)
})

test('a change that is refused stays, and can be compared with what the record has become', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  await addDeals(ada, ['Harbour'])
  await ada.goto('/CRM?section=locale')
  // Deals of the first test are on the same server, so the list is narrowed down to this one.
  await ada.getByRole('searchbox', { name: 'Find record' }).fill('harb')
  await ada.getByRole('checkbox', { name: 'Harbour' }).check()
  await ada.getByRole('checkbox', { name: /^I approve/ }).check()
  await ada.getByRole('button', { name: 'Prepare offline pack' }).click()
  // Works without a filter because the pack holds a single record.
  const deal = ada.getByRole('article')
  await deal.getByRole('combobox', { name: 'Offline edit' }).click()
  await ada.getByRole('option', { name: 'Add note' }).click()
  await deal.getByRole('textbox').fill('They want blue sails')
  const [record] = await ask(ada, 'bea', '/entities/CrmRecord/filter', { query: { title: 'Harbour' } })
  // Bea renames the deal after the pack was prepared, which makes Ada's copy outdated and her
  // first sync a conflict.
  await ask(ada, 'bea', '/functions/saveRecord', { record_id: record.id, title: 'New harbour' })

  // Runs twice, the box being ticked each time: the first attempt is refused, and the second goes
  // through once the current version has been shown.
  const sync = async () => {
    await deal.getByRole('checkbox').check()
    await deal.getByRole('button', { name: 'Sync with conflict check' }).click()
  }
  await sync()
  await deal.getByRole('alert').waitFor()
  await deal.getByRole('button', { name: 'Show the current version' }).click()
  await deal.getByText('New harbour').waitFor()
  // The refusal must not cost Ada what she has written.
  expect(await deal.getByRole('textbox').inputValue()).toBe('They want blue sails')
  await sync()
  // The text field goes away only when the change has been accepted, so the notes can be read from
  // here on.
  await deal.getByRole('textbox').waitFor({ state: 'detached' })
  const notes = await ask(ada, 'bea', '/entities/CrmNote/filter', { query: { record_id: record.id } })
  // `toMatchObject` also compares the length of the array, so this proves that the refused attempt
  // left no second note.
  expect(notes).toMatchObject([{ body: 'They want blue sails' }])
})

test('somebody notes a visit without a connection, and finds it again in the file that they have kept', async () => {
  const ada = await visit('/CRM?section=deals', { person: 'ada', worker: true }, server)
  await keepFiles(ada)
  await ada.context().setOffline(true)
  await ada.reload()
  await ada.getByLabel('Your visit title').fill('Workshop')
  await ada.getByLabel('Your notes').fill('They want blue sails')
  await ada.getByRole('button', { name: 'Add journal entry' }).click()
  // Scopes the passphrase field to the journal, as the page can have another with the same label.
  const journal = ada.getByRole('region', { name: 'Private visit journal' })
  await journal.getByLabel('File passphrase').fill(passphrase)
  const download = ada.waitForEvent('download')
  await journal.getByRole('button', { name: 'Save encrypted journal' }).click()
  const file = await (await download).path()
  await journal.getByText('Protecting journal…').waitFor({ state: 'detached' }) // or it would ask before it is left

  // Still offline, and the entry was never sent, so the saved file is what brings it back.
  await ada.reload()
  await journal.getByLabel('File passphrase').fill(passphrase)
  await journal.getByLabel('Open encrypted journal').setInputFiles(file)
  await journal.getByText('They want blue sails').waitFor()
})
