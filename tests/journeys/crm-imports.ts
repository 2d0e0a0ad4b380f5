/*
 * Takes customer files through the whole import in the browser: choosing a file, naming its
 * source, reviewing rows and deciding them. The helpers follow that order, from open through
 * choose and review to acceptAll, and find then reads the stored records to check what the pages
 * claim. Files are built in memory as CSV or XLSX, or exported by the application itself. The
 * tests share one server and its customers, so counts depend on what ran before, and some names
 * carry a timestamp to stay unique.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { packWorkbook } from '#client/core/files/packWorkbook.ts'
import type { RecordOf } from '#common/core/records.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

// What an older system knows of customers comes in from its files.

let server: Awaited<ReturnType<typeof openCrmServer>>
// void discards the assigned server, so the hook returns nothing; Vitest would take a returned
// function for a cleanup step.
beforeAll(async () => void (server = await openCrmServer())) // once the application is built
afterAll(() => server.stop())

/** Opens the imports for Ada. Bea may import too. */
async function open(person = 'ada', view: object = {}) {
  // Starts on a blank page so that the permissions are set before the CRM loads. They are granted
  // as Ada, whoever the page belongs to.
  const page = await visit('about:blank', { person, ...view }, server)
  await ask(page, 'ada', '/functions/updateMembershipPermissions', {
    workspace_id: 'workspace',
    membership_id: 'member-bea',
    permissions: ['crm.access', 'importing'],
  })
  await page.goto('/CRM?section=imports')
  return page
}
/**
 * Entity filters answer with the records themselves, while function calls wrap their result in
 * data.
 */
const find = async (page: Page, kind: string, query: object = {}) =>
  ask(page, 'ada', `/entities/${kind}/filter`, { query })

async function choose(page: Page, name: string, buffer: Buffer) {
  // The type says CSV even for workbooks, so the file name and the bytes are what tell the formats
  // apart here.
  await page.getByLabel('File to import').setInputFiles({ name, mimeType: 'text/csv', buffer })
}
/**
 * Values are not quoted, so a comma inside one would shift the columns. The row "1,Linden,," has a
 * number and a name, with phone and email empty.
 */
const table = (...rows: string[]) => Buffer.from(['No,Name,Phone,Email', ...rows].join('\n'))
async function review(page: Page, source: string) {
  await page.getByLabel('Where the IDs come from').fill(source)
  // Accepts any number of rows. The export test presses the button itself, because there the exact
  // number matters.
  await page.getByRole('button', { name: /^Review \d+ rows$/ }).click()
  await page.getByRole('button', { name: 'Accept all ready rows' }).waitFor()
}
async function acceptAll(page: Page, evidence = 'Checked with the old system') {
  await page.getByRole('button', { name: 'Accept all ready rows' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('textbox', { name: 'Review and decision evidence' }).fill(evidence)
  // Searched within the dialog, since the button that opened it also begins with Accept.
  await dialog.getByRole('button', { name: /^Accept/ }).click()
  await dialog.waitFor({ state: 'detached' })
}

test('Ada brings 40 customers from a workbook, and the second time each of them is known', async () => {
  const ada = await open()
  // Shares her email address with row K37 below, which is what makes that row a possible link
  // instead of a new customer.
  const sara = { kind: 'PERSON', name: 'Sara', contact_points: [{ kind: 'EMAIL', value: 'sara@example.com' }] }
  await ask(ada, 'ada', '/functions/saveCustomer', sara)
  // Rows K0 to K36 get the phones +49 40 5550100 to 5550136, so none of them resembles another.
  const rows = Array.from({ length: 37 }, (_, at) => [`K${at}`, `Boat ${at}`, `+49 40 5550${100 + at}`, ''])
  // These three are not ready: K37 matches Sara's email, while K38 and K39 have phones that cannot
  // be read. That leaves 37 of the 40 for the first acceptance.
  rows.push(['K37', 'Sara Young', '', 'sara@example.com'], ['K38', 'Mira', '12', ''], ['K39', 'Nobody', 'none', ''])
  const columns = ['No', 'Name', 'Phone', 'Email'].map(title => ({ title, isText: true }))
  const workbook = Buffer.from(
    await packWorkbook([{ title: 'Customers', columns, rows }], 'Table', false).arrayBuffer(),
  )

  await choose(ada, 'harbour.xlsx', workbook)
  await review(ada, 'Harbour')
  await acceptAll(ada)
  await ada.getByRole('region', { name: 'Decided' }).getByText('37', { exact: true }).first().waitFor()

  // A locator is looked up anew at each use, so this one serves whichever row is open at the time.
  const aside = ada.getByRole('complementary', { name: /^Row/ })
  await ada.getByRole('button', { name: /Mira/ }).click()
  await aside.getByRole('button', { name: 'Correct this row' }).click()
  // Ends in 199, outside the 100 to 136 used by the boats, so the corrected row matches none of
  // them.
  await aside.getByRole('textbox', { name: 'Phone' }).fill('+49 40 5550199')
  await aside.getByRole('textbox', { name: 'Correction reason and evidence' }).fill('She told me')
  await aside.getByRole('textbox', { name: 'Review and decision evidence' }).fill('Called them')
  await aside.getByRole('button', { name: 'Save decision' }).click()
  // The next one with an error opens by itself.
  await aside.getByText('K39').waitFor()
  // The wait for K39 comes first; otherwise this click could still land on Mira's row.
  await aside.getByRole('radio', { name: 'Skip this row' }).click()
  await aside.getByRole('button', { name: 'Save decision' }).click()
  await aside.waitFor({ state: 'detached' })
  await ada.getByRole('button', { name: /Sara Young/ }).click()
  // The link is already chosen because of the shared email, so saving is all that is left to do.
  expect(await aside.getByRole('radio', { name: /Link to Sara/ }).isChecked()).toBe(true)
  await aside.getByRole('button', { name: 'Save decision' }).click()
  await aside.waitFor({ state: 'detached' })

  const bea = await visit('/CRM?section=contacts', { person: 'bea' }, server)
  await bea.getByText('Boat 36').waitFor()
  // 37 boats, Sara and Mira make 39. Sara Young was linked and Nobody was skipped, so neither adds
  // one. Other tests add people to the same server, so this count needs to come before them.
  expect(await find(ada, 'CrmCustomer', { kind: 'PERSON' })).toHaveLength(39)

  await ada.goto('/CRM?section=imports')
  await choose(ada, 'harbour.xlsx', workbook)
  // Written with a small h this time: the source has to be recognised regardless of case, or the
  // IDs would count as new.
  await review(ada, 'harbour')
  await ada.getByText('Known by its ID').first().waitFor()
  await acceptAll(ada)
  // 39 of the 40 rows, since K39 was skipped and left no customer to be known by. Mira is among
  // them although the file still has her old phone.
  await ada.getByRole('region', { name: 'Decided' }).getByText('39', { exact: true }).first().waitFor()
  expect(await find(ada, 'CrmCustomer', { kind: 'PERSON' })).toHaveLength(39)
}, 180_000)

test('Ada takes customers out, adds one to the file, and brings it back without a question', async () => {
  const ada = await open()
  const attempt = Date.now() // on a busy machine this is tried again, and then the new one would be known
  // Two customers with the same name cannot be told apart by it, so the returning file has to
  // identify them by something else.
  for (const name of ['Twin', 'Twin']) await ask(ada, 'ada', '/functions/saveCustomer', { kind: 'PERSON', name })
  const definition = { customers: null, records: [] }
  const everybody = { name: `Everybody ${attempt}`, visibility: 'WORKSPACE', definition }
  const { data: segment } = await ask(ada, 'ada', '/functions/saveSegment', everybody)
  await ada.goto(`/CRM?section=segments&record=${segment.id}`)
  await ada.getByRole('button', { name: 'Export CSV' }).click()
  await ada.getByRole('checkbox', { name: /I have checked/ }).click()
  // The wait for the download is set up together with the click; if it began afterwards, a fast
  // download could be missed.
  const [download] = await Promise.all([
    ada.waitForEvent('download'),
    ada.getByRole('button', { name: 'Download CSV' }).click(),
  ])
  const file = await readFile(await download.path(), 'utf8')
  // Taken before the import, as the state that it must leave untouched.
  const before = await find(ada, 'CrmCustomer')

  await ada.goto('/CRM?section=imports')
  const [head = ''] = file.split('\r\n', 1)
  // The header is split only to count its columns. With three of them this gives an empty cell,
  // the new name and another empty cell, joined below as ",New 17,". The added row therefore has
  // no ID.
  const cells = head.split('","').map((_, at) => (at === 1 ? `New ${attempt}` : ''))
  await choose(ada, 'back.csv', Buffer.from(`${file}\r\n${cells.join()}`))
  // One more than the customers there are: with 41 stored, the button must read "Review 42 rows".
  // This also shows that the export left nobody out.
  await ada.getByRole('button', { name: `Review ${before.length + 1} rows` }).click()
  await ada.getByRole('button', { name: 'Accept all ready rows' }).waitFor()
  await acceptAll(ada)
  const decided = ada.getByRole('region', { name: 'Decided' })
  await decided
    .getByText(String(before.length + 1), { exact: true })
    .first()
    .waitFor()
  const added = await find(ada, 'CrmCustomer', { name: `New ${attempt}` })
  expect(added).toHaveLength(1)
  const byId = (one: { id: string }, other: { id: string }) => (one.id < other.id ? -1 : 1)
  // Compares whole records and not just their number, so a change to an existing customer would
  // fail here too. Sorting by ID takes the order of the answers out of it.
  expect((await find(ada, 'CrmCustomer')).toSorted(byId)).toEqual([...before, ...added].toSorted(byId))
}, 120_000)

test('a decision that was on its way when the connection broke stands once, and colleagues hear who was first', async () => {
  const ada = await open()
  const attempt = Date.now() // on a busy machine this is tried again, and then these would be known
  await choose(ada, 'two.csv', table(`1,Linden ${attempt},,`, `2,Baran ${attempt},,`))
  await review(ada, `Two ${attempt}`)
  const aside = (page: Page) => page.getByRole('complementary', { name: /^Row/ })
  await ada.getByRole('button', { name: /Linden/ }).click()
  await aside(ada).getByRole('textbox', { name: 'Review and decision evidence' }).fill('Seen')
  // The server does it, and the answer is lost.
  await ada.route('**/functions/decideImport', async route => {
    await route.fetch()
    await route.abort()
  })
  await aside(ada).getByRole('button', { name: 'Save decision' }).click()
  // The route still drops the answers to decideImport, so the page has to find out in another way
  // what became of the decision.
  await ada
    .getByText(/^Created by/)
    .first()
    .waitFor()
  await ada.unroute('**/functions/decideImport')
  await ada.reload()
  // Nothing is clicked after the reload: the row is open again by itself.
  await aside(ada)
    .getByText(/^Created by/)
    .waitFor()
  // Exactly one: losing the answer must not lead to a second customer.
  expect(await find(ada, 'CrmCustomer', { name: `Linden ${attempt}` })).toHaveLength(1)

  const bea = await visit(ada.url(), { person: 'bea' }, server)
  // Both have the undecided row open with evidence written before either presses, so they really
  // compete.
  for (const page of [ada, bea]) await page.getByRole('button', { name: /Baran/ }).click()
  for (const page of [ada, bea])
    await aside(page).getByRole('textbox', { name: 'Review and decision evidence' }).fill('Seen too')
  // Bea skips while Ada keeps the choice that was preselected, so the stored decision shows which
  // of them won.
  await bea.getByRole('radio', { name: 'Skip this row' }).click()
  // Whoever is slower may see the decision before they press.
  const press = (page: Page) => aside(page).getByRole('button', { name: 'Save decision' }).click({ timeout: 5000 })
  // The slower press may time out because its button is gone. allSettled accepts that, where
  // Promise.all would fail the test.
  await Promise.allSettled([ada, bea].map(press))
  const decided = (): Promise<RecordOf<'CrmImportRow'>[]> =>
    find(ada, 'CrmImportRow', { title: `Baran ${attempt}`, state: 'DECIDED' })
  await expect.poll(decided).toHaveLength(1)
  const [row] = await decided()
  // Whoever is not named as decider was second, and that page has to show the winner's decision:
  // "Skipped by" if Bea was first, "Created by" if Ada was.
  const second = row!.decided_by === 'ada@example.com' ? bea : ada
  await aside(second)
    .getByText(row!.decision === 'SKIP' ? /^Skipped by/ : /^Created by/)
    .waitFor()
}, 120_000)

test('whoever chooses a workbook that is damaged or unpacks to gigabytes reads why', async () => {
  const ada = await open()
  const columns = [{ title: 'No' }, { title: 'Name' }]
  const sound = Buffer.from(await packWorkbook([{ title: 'A', columns, rows: [['1', 'B']] }], 'A', false).arrayBuffer())
  // A ZIP file keeps its directory at the end, so cutting off the last 300 bytes leaves an archive
  // that cannot be opened.
  await choose(ada, 'damaged.xlsx', sound.subarray(0, -300))
  await ada.getByText('Use a standard, unencrypted XLSX workbook.').waitFor()
  // Its directory says that one part has four gigabytes.
  const bomb = Buffer.from(sound)
  // Offset 24 of a ZIP directory entry holds the unpacked size as four bytes, lowest first.
  // 4,000,000,000 still fits below their limit of 4,294,967,295. The packed data stays small, so
  // only the stated size is huge.
  bomb.writeUInt32LE(4_000_000_000, bomb.indexOf('PK\x01\x02', 0, 'latin1') + 24)
  await choose(ada, 'bomb.xlsx', bomb)
  await ada.getByText('Workbook expands beyond the import size limit.').waitFor()
  // The server looks for itself.
  const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
  const form = new FormData()
  form.set('purpose', 'workspace_import')
  form.set('file', new Blob([bomb]), 'bomb.xlsx')
  // Sent from the test and not from the page, which would have refused the file. No content type
  // is given, because fetch has to add the multipart boundary itself.
  const sent = await fetch(`${server.address}/api/uploads`, { method: 'POST', headers, body: form })
  const { storage_key } = (await sent.json()) as { storage_key: string }
  // The answer is not looked at here; the import is expected to appear in the list as not read,
  // with its reason.
  await ada.request.post('/api/functions/startCrmImport', {
    headers: { ...headers, 'idempotency-key': 'request-with-a-bomb' },
    data: {
      name: 'A bomb',
      format: 'CUSTOMERS',
      source: 'Old CRM',
      file_name: 'bomb.xlsx',
      storage_key,
      columns: ['external_id', 'name'],
      constants: {},
    },
  })
  await ada.goto('/CRM?section=imports')
  await ada.getByRole('link', { name: /A bomb.*Not read/ }).click()
  await ada.getByText('Workbook expands beyond the import size limit.').waitFor()
}, 120_000)

test('Bea reviews ten rows on a phone, in Persian', async () => {
  const ada = await open()
  await choose(ada, 'ten.csv', table(...Array.from({ length: 10 }, (_, at) => `${at},مشتری ${at},,p${at}@example.com`)))
  await review(ada, 'Ten')
  const bea = await visit(ada.url(), { person: 'bea', language: 'fa', width: 390 }, server)
  await bea.getByRole('button', { name: /مشتری 0/ }).click()
  // Written once for all ten rows: the loop only saves, so the reason has to stay in place as the
  // next row opens.
  await bea.getByRole('textbox', { name: 'دلیل' }).fill('تلفنی تأیید شد.')
  for (let at = 0; at < 10; at++) {
    // Waits until row number at is showing, so that a press cannot hit the row just saved. With 0
    // to 9, no number is part of another.
    await bea.getByRole('complementary').getByText(`مشتری ${at}`).first().waitFor()
    await bea.getByRole('button', { name: 'ذخیره' }).click()
  }
  await bea.getByRole('region', { name: 'تعیین تکلیف شده' }).waitFor()
  // The last row stands for the rest, as the loop gets to it only after the nine before it.
  expect(await find(ada, 'CrmCustomer', { name: 'مشتری 9' })).toHaveLength(1)
}, 120_000)
