/*
 * Tests ImportedFile from the chosen file to the request that starts the import. The helper open
 * draws it with a fake server that answers from the given records, and hands back the spy on the
 * requests. The tests then act as a person would, by labels, placeholders and options, and either
 * read the page or look for the call of startCrmImport to see what was sent. The object access is
 * shared by all tests, so whoever changes it has to put it back.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, onTestFinished, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { packWorkbook } from '#client/core/files/packWorkbook.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import { ClosedFieldsContext } from '#client/crm/foundation/shared/useClosedFields.ts'
import { ImportedFile } from '#client/crm/imports/ImportedFile.tsx'
import type { ImportMappingProps } from '#client/crm/imports/openImportMapping.ts'
import type { CrmAccess } from '#common/crm/foundation/functions.ts'
import { formatOf } from '#common/crm/imports/sourceFormats.ts'

// Here nothing reads beside the page.
vi.mock('#client/crm/imports/readFile.ts', async () => ({
  readFile: (await import('#client/crm/imports/previewFile.ts')).previewFile,
}))

// Nor does anybody ask what the person may do.
const access = { capabilities: { configure: true } }
// Vitest lifts these mocks above the imports. That works here because access is read only when the
// hook is called, which also lets a test change the capabilities before it draws the page.
vi.mock('#client/crm/foundation/shared/useCrmGate.ts', () => ({ useCrmGate: () => ({ access }) }))
vi.mock('#client/core/files/uploads.ts', () => ({ uploadFile: async () => ({ storage_key: 'sent' }) }))
// Whoever opens the editor of a mapping saves one.
vi.mock('#client/crm/imports/openImportMapping.ts', () => ({
  // Saves at once and without a dialog. The id is always new, so a test that wants to see the
  // mapping chosen has to offer one with that id.
  openImportMapping: ({ onSaved }: ImportMappingProps) => onSaved({ id: 'new' } as Parameters<typeof onSaved>[0]),
}))

/**
 * What the fake server holds for a test. Whatever is left out is an empty list, except closed,
 * which reaches the page through a context and not through a request.
 */
interface Around {
  imports?: object[]
  mappings?: object[]
  pipelines?: object[]
  properties?: object[]
  products?: object[]
  closed?: CrmAccess['closedFields']
}
/** A day that the workspace keeps of its customers. */
const since = { id: 'since', key: 'since', name: 'Since', current: { target: 'CUSTOMER', type: 'date' } }

/**
 * As a column of an import, this field is called own_budget, and the one above own_since.
 */
const budget = { id: 'budget', key: 'budget', name: 'Budget', current: { target: 'CUSTOMER', type: 'money' } }

function open(
  content: string | Blob,
  { imports = [], mappings = [], pipelines = [], properties = [], products = [], closed }: Around = {},
) {
  // Text becomes a CSV file and a Blob a workbook, and the name has to end accordingly.
  const name = typeof content === 'string' ? 'list.csv' : 'list.xlsx'
  // The word boundaries keep the address of CrmImportMapping from being answered with imports, and
  // likewise for longer names that begin with CrmProduct. Everything else, the start of an import
  // included, gets an empty list.
  const asked = vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: /\/CrmImport\b/.test(url)
      ? imports
      : url.includes('/CrmImportMapping')
        ? mappings
        : url.includes('/CrmPipeline')
          ? pipelines
          : url.includes('/CrmProperty')
            ? properties
            : /\/CrmProduct\b/.test(url)
              ? products
              : [],
  }))
  // Spying on the same method again gives the same spy, with the calls of earlier tests. Without
  // this, findSent could find what another test has sent.
  asked.mockClear()
  // Records read by an earlier test would otherwise still be there for this one.
  recordStore.clear()
  render(
    <AuthContext value={{ isLoadingAuth: false, user: { email: 'ada@example.com' } } as Auth}>
      <CrmPageContext value={{ section: 'imports', open: () => {}, sections: null }}>
        <ClosedFieldsContext value={closed}>
          <ImportedFile file={new File([content], name)} onChoose={() => {}} onClose={() => {}} />
        </ClosedFieldsContext>
      </CrmPageContext>
    </AuthContext>,
    { wrapper: MemoryRouter },
  )
  return asked
}

// The price 12.500 can be twelve and a half or twelve thousand five hundred, and 980 does not
// settle it. Even with the source filled in, the button stays disabled until somebody chooses.
test('whoever brings a price list sees what its prices will be, and says so first where they can be two', async () => {
  open('Code,Product,Price\nK1,Kayak,12.500\nK2,Paddle,980')
  await screen.findByText('12.500') // as in the file
  fireEvent.change(screen.getByPlaceholderText('Old CRM'), { target: { value: 'By hand' } })
  const review = screen.getByRole<HTMLButtonElement>('button', { name: 'Review 2 rows' })
  expect(review.disabled).toBe(true)
  await choose('“12.500” in the file means', '12,500')
  expect(screen.getByText('12,500 IRR')).toBeTruthy()
  expect(review.disabled).toBe(false)
})

// The head says thousands of lira, so 850 becomes 850,000 TRY. A price per dozen is no unit price,
// and its column is named as left out instead of being guessed at.
test('a price list in thousands is shown in full, and a head that nobody understands is left to the person', async () => {
  open('Kod,Ürün adı,Fiyat (bin TL),Price (per dozen)\nK1,Kayak,850,9')
  expect(await screen.findByText('850,000 TRY')).toBeTruthy()
  expect(screen.getByText('These columns stay out: Price (per dozen)')).toBeTruthy()
})

// The only product there is sold in TRY, so that is sent as the currency although the page does
// not ask for one.
test('products without prices come in with the currency in which the others are sold', async () => {
  const asked = open('Code,Product\nK1,Kayak', { products: [{ id: 'oar', name: 'Oar', currency: 'TRY' }] })
  fireEvent.change(await screen.findByPlaceholderText('Old CRM'), { target: { value: 'By hand' } })
  expect(screen.queryByText('Prices are in')).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Review 1 row' }))
  // Looked up anew at each try, because the request goes out some time after the click. Until then
  // this is undefined, which fails the match and makes waitFor try again.
  const findSent = () => asked.mock.calls.find(([{ url }]) => url.includes('startCrmImport'))?.[0].data
  await vi.waitFor(() => expect(findSent()).toMatchObject({ constants: { currency: 'TRY' } }))
})

// Read with the day first, 04/01/2024 is 4 January, otherwise 1 April, and the second row is just
// as open. Each browser language is set against the answer: en-US beside the day first, tr-TR
// beside the month first. So the test passes only if the answer counts and not the habit of the
// browser.
test.each([
  ['4 Jan 2024', true, 'en-US'],
  ['1 Apr 2024', false, 'tr-TR'],
])('a day that can mean two is %s once somebody says so, wherever they live', async (day, is_day_first, browser) => {
  // The getter is put back afterwards, or later tests would run with this language.
  const habit = vi.spyOn(navigator, 'language', 'get').mockReturnValue(browser)
  onTestFinished(() => habit.mockRestore())
  const asked = open('No,Name,Since\n1,Mira,04/01/2024\n2,Baran,07/01/2023', { properties: [since] })
  await screen.findByText('04/01/2024')
  fireEvent.change(screen.getByPlaceholderText('Old CRM'), { target: { value: 'By hand' } })
  const review = screen.getByRole<HTMLButtonElement>('button', { name: 'Review 2 rows' })
  expect(review.disabled).toBe(true)
  await choose('“04/01/2024” in the file means', day)
  expect(screen.getByText(day, { selector: 'time' })).toBeTruthy() // the preview says it too
  fireEvent.click(review)
  const findSent = () => asked.mock.calls.find(([{ url }]) => url.includes('startCrmImport'))?.[0].data
  await vi.waitFor(() => expect(findSent()).toMatchObject({ constants: { is_day_first } }))
})

// The file has No, Name and Mail. An earlier import with the same heads fills in its source, one
// with Phone instead of Mail leaves the field empty.
test.each([
  ['the same columns', ['No', 'Name', 'Mail'], 'Harbour'],
  ['other columns', ['No', 'Name', 'Phone'], ''],
])('where a file comes from is filled in if the last one had %s', async (_, headers, source) => {
  const earlier = { id: 'earlier', format: 'CUSTOMERS', source: 'Harbour', headers, created_date: '2026-01-01' }
  open('No,Name,Mail\n1,Mira,mira@example.com', { imports: [earlier] })
  const field = await screen.findByPlaceholderText<HTMLInputElement>('Old CRM')
  // Once the source is among the suggestions, the earlier import has arrived. Without this wait,
  // an empty field could simply mean that nothing has been read yet.
  await vi.waitFor(() => expect(field.list?.textContent).toBe('Harbour')) // it is offered in any case
  expect(field.value).toBe(source)
})

// Each entry of columns belongs to the head at the same position: Who was the name, and Joined was
// the field Since.
test('what somebody has made of the columns last time holds for the next file of the same program', async () => {
  const headers = ['No', 'Who', 'Joined']
  const columns = ['external_id', 'name', 'own_since']
  const earlier = { id: 'earlier', format: 'CUSTOMERS', source: 'Harbour', headers, columns, constants: {} }
  open('No,Who,Joined\n1,Mira,2024-01-04', { imports: [earlier], properties: [since] })
  await vi.waitFor(() => expect(screen.getByRole('combobox', { name: 'Since' }).textContent).toBe('Joined'))
  expect(screen.getByRole('combobox', { name: 'Name' }).textContent).toBe('Who')
})

// The earlier import is of 15 January and left the third column out. If the field was made on 1
// February, nobody could have chosen it then, so the column is matched by its head. If it was made
// on 1 January, leaving it out was a decision, and it holds.
test.each([
  ['a field that has been made since then takes its column along', '2026-02-01T00:00:00.000Z', 'Since'],
  ['a column that they have left out stays out', '2026-01-01T00:00:00.000Z', 'Not in the file'],
])('whoever brings the next file finds that %s', async (_, created_date, expected) => {
  const headers = ['No', 'Name', 'Since']
  // Made by the signed-in person, since a column that a colleague left out is treated differently.
  const earlier = {
    id: 'earlier',
    format: 'CUSTOMERS',
    source: 'Harbour',
    headers,
    columns: ['external_id', 'name', ''],
    constants: {},
    created_by: 'ada@example.com',
    created_date: '2026-01-15T00:00:00.000Z',
  }
  open('No,Name,Since\n1,Mira,2024-01-04', { imports: [earlier], properties: [{ ...since, created_date }] })
  // The source shows that the earlier import has been applied. Only after that does the field
  // Since say anything about it.
  await vi.waitFor(() => expect(screen.getByPlaceholderText<HTMLInputElement>('Old CRM').value).toBe('Harbour'))
  await vi.waitFor(() => expect(screen.getByRole('combobox', { name: 'Since' }).textContent).toBe(expected))
})

// What each case says is both what the earlier import holds and what has to be sent for the new
// file. Heads such as Sum, Where or Costs are there to be taken from last time.
test.each([
  [
    'companies',
    'No,Firma,Tel,Since,Budget\n1,Linden,0532 123 45 67,2024-01-04,900',
    {
      format: 'CUSTOMERS',
      columns: ['external_id', 'name', 'phone', 'own_since', 'own_budget'],
      constants: { kind: 'COMPANY', country: 'TR', currency: 'TRY' },
    },
  ],
  [
    'customers with deals',
    'Who,Sum,Where\nLinden,900,Offer',
    {
      format: 'DEALS',
      columns: ['name', 'amount', 'stage'],
      constants: { kind: 'PERSON', id_from: 'name', currency: 'EUR' },
      mapping_id: 'theirs',
    },
  ],
  [
    'products',
    'Ref,What,Costs\nK1,Kayak,900',
    {
      format: 'PRODUCTS',
      columns: ['code', 'name', 'unitPrice'],
      constants: { id_from: 'code', currency: 'TOMAN', unit: 'piece' },
    },
  ],
])('the next file of %s is taken as the last one of the same program', async (_, text, said) => {
  // Taken from the text itself, so the heads of the earlier import match those of the file in
  // every case.
  const headers = text.split('\n')[0]!.split(',')
  const asked = open(text, {
    imports: [{ id: 'earlier', source: 'Harbour', headers, ...said }],
    mappings: [{ id: 'theirs', name: 'Their names', archived: false }],
    properties: [since, budget],
  })
  await vi.waitFor(() => expect(screen.getByPlaceholderText<HTMLInputElement>('Old CRM').value).toBe('Harbour'))
  const review = screen.getByRole<HTMLButtonElement>('button', { name: 'Review 1 row' })
  await vi.waitFor(() => expect(review.disabled).toBe(false))
  fireEvent.click(review)
  const findSent = () => asked.mock.calls.find(([{ url }]) => url.includes('startCrmImport'))?.[0].data
  await vi.waitFor(() => expect(findSent()).toBeTruthy())
  // The mapping is compared only where one was sent, as two of the cases have none. The constants
  // are compared as a whole, so one too many fails the test as well as one too few.
  const { format, columns, constants, mapping_id } = findSent() as typeof said & { mapping_id?: string }
  expect({ format, columns, constants, ...(mapping_id && { mapping_id }) }).toEqual(said)
})

// The earlier import says how to read both numbers and days, yet 12.500 and 5/4/2026 are asked
// about again. The currency is not asked about in the test, as it may be carried over.
test('what a number and a day mean is asked of each file, whatever somebody has said of the last ones', async () => {
  const headers = ['No', 'Name', 'Since', 'Budget']
  const constants = { currency: 'TRY', has_decimal_commas: false, is_day_first: true }
  const columns = ['external_id', 'name', 'own_since', 'own_budget']
  const earlier = { id: 'earlier', format: 'CUSTOMERS', source: 'Harbour', headers, columns, constants }
  const text = `${headers.join()}\n1,Linden,5/4/2026,12.500`
  const around = { imports: [earlier], properties: [since, budget] }
  // The second round brings the same file again, and the answers given in the first one must not
  // count for it.
  for (const _ of ['the next file', 'another one that they choose instead']) {
    open(text, around)
    const findReview = () => screen.findByRole<HTMLButtonElement>('button', { name: 'Review 1 row' })
    await vi.waitFor(() => expect(screen.getByPlaceholderText<HTMLInputElement>('Old CRM').value).toBe('Harbour'))
    await choose('“5/4/2026” in the file means', '5 Apr 2026')
    // One answer is not enough: the number is still open.
    expect((await findReview()).disabled).toBe(true)
    await choose('“12.500” in the file means', '12,500')
    await vi.waitFor(async () => expect((await findReview()).disabled).toBe(false))
    // Takes the first page away, or the queries of the second round would find each field twice.
    cleanup()
  }
})

// The head Mail is known as the email. If a colleague left it out, it is matched again, since
// their role may have been the reason. If the same person did, it stays out.
test.each([
  ['a colleague, whose role may keep them from it', 'bea@example.com', 'Mail'],
  ['the same person', 'ada@example.com', 'Not in the file'],
])('a column that %s has left out last time stands at its place only for others', async (_, created_by, mail) => {
  const headers = ['No', 'Who', 'Mail']
  const columns = ['external_id', 'name', '']
  const earlier = { id: 'earlier', format: 'CUSTOMERS', source: 'Harbour', headers, columns, constants: {}, created_by }
  open('No,Who,Mail\n1,Mira,mira@example.com', { imports: [earlier] })
  await vi.waitFor(() => expect(screen.getByRole('combobox', { name: 'Name' }).textContent).toBe('Who'))
  expect(screen.getByRole('combobox', { name: 'Email' }).textContent).toBe(mail)
})

/**
 * Opens a list by keyboard and picks an option once it is drawn. The tests above may use this
 * constant because they run only after the whole module has been read.
 */
const choose = async (label: string, option: string) => {
  fireEvent.keyDown(screen.getByRole('combobox', { name: label }), { key: 'Enter' })
  fireEvent.click(await screen.findByRole('option', { name: option }))
}

// The sheet Notes has heads but no rows, which is the error shown. Choosing Customers afterwards
// has to clear it and show the rows, so a sheet that fails must not take away the choice of
// sheets.
test('whoever picks a worksheet that can not be read picks another one', async () => {
  const columns = ['No', 'Name'].map(title => ({ title, isText: true }))
  const sheets = [
    { title: 'Customers', columns, rows: [['1', 'Mira']] },
    { title: 'Notes', columns, rows: [] },
  ]
  open(packWorkbook(sheets, 'Table', false))
  await screen.findByRole('combobox', { name: 'Worksheet' })
  await choose('Worksheet', 'Notes')
  await screen.findByText('Include a header and at least one row.')
  await choose('Worksheet', 'Customers')
  await screen.findByText('Mira')
  expect(screen.queryByText('Include a header and at least one row.')).toBeNull()
})

// Months count from 0 in a Date, so this is 4 March. Written as text, 4/3 would be open to two
// readings, but a real day in a cell is not, and only the source has to be filled in.
test('an ordinary workbook with days can be reviewed as it is', async () => {
  const columns = [
    { title: 'No', isText: true },
    { title: 'Name', isText: true },
    { title: 'Since', isDay: true },
  ]
  const sheet = { title: 'Customers', columns, rows: [['1', 'Mira', new Date(2024, 2, 4)]] }
  open(packWorkbook([sheet], 'Table', false), { properties: [since] })
  await screen.findByText('4 Mar 2024')
  fireEvent.change(screen.getByPlaceholderText('Old CRM'), { target: { value: 'By hand' } })
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Review 1 row' }).disabled).toBe(false)
})

/**
 * The rows of each case are put straight below this head, so their cells have to keep to its five
 * columns.
 */
const template = 'external_id,kind,display_name,phone,email\n'
// Two people called Mira can be told apart by their addresses. If one row has no address, the
// names are used. As soon as one row has an external id, no id_from is sent at all, even though
// the other row has none.
test.each([
  ['their addresses', ',PERSON,Mira,,mira@example.com\n,PERSON,Mira,,young@example.com', 'email'],
  ['their names', ',PERSON,Mira,,mira@example.com\n,PERSON,Baran,,', 'display_name'],
  ['their ids, if some are there', '1,PERSON,Mira,,mira@example.com\n,PERSON,Baran,,b@example.com', undefined],
])('customers of our template without ids are known by %s', async (_, rows, id_from) => {
  const asked = open(template + rows)
  fireEvent.change(await screen.findByPlaceholderText('Old CRM'), { target: { value: 'By hand' } })
  fireEvent.click(screen.getByRole('button', { name: 'Review 2 rows' }))
  const findSent = () => asked.mock.calls.find(([{ url }]) => url.includes('startCrmImport'))?.[0].data
  await vi.waitFor(() => expect(findSent()).toMatchObject({ format: 'RIRIDA_CUSTOMER_CSV_V1' }))
  // Compared on its own so that the last case demands that it is missing, which a looser match of
  // the constants would not show.
  expect((findSent() as { constants: { id_from?: string } }).constants.id_from).toBe(id_from)
})

// A single head with our id in it is enough to tell the format, in Turkish as well as in English.
// The source is filled in too, so the button is ready without any typing.
test.each([
  ['Ririda customer ID,Phone\n7,', 'Customers'],
  ['Ririda deal ID,Ririda customer ID,Amount\n8,7,900', 'Customers with deals'],
  ['Ririda ürün kimliği,Ad\n9,Kayak', 'Products and services'],
])('a file that we have made is known, whatever somebody has taken out of it: %s', async (text, format) => {
  open(text)
  expect((await screen.findByRole('combobox', { name: 'In the file' })).textContent).toBe(format)
  expect(screen.getByPlaceholderText<HTMLInputElement>('Old CRM').value).toBe('Ririda')
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Review 1 row' }).disabled).toBe(false)
})

// The text has to match in full, so only City may be named. Fax, which is empty in both rows, must
// not be listed.
test('a column that is nothing here is named', async () => {
  open('No,Name,City,Fax\n1,Mira,Ankara,\n2,Baran,,')
  expect(await screen.findByText('These columns stay out: City')).toBeTruthy()
})

// Since is closed by its own key and Phone through contact_points. Their columns are sent as empty
// strings and not dropped, so that the others keep their positions. The name is closed as well,
// but its column is still sent.
test('whoever may not change a field reads that its column stays out, and brings all others', async () => {
  const closed = { read: [], write: ['own_since', 'contact_points', 'name', 'kind'], export: [] }
  const asked = open('No,Name,Since,Phone\n1,Mira,2024-01-04,5', { properties: [since], closed })
  const said = 'It stays out: your role does not let you change this field.'
  await vi.waitFor(() => expect(screen.getAllByText(said)).toHaveLength(5))
  expect(screen.getByText('These columns stay out: Since, Phone')).toBeTruthy()
  fireEvent.change(screen.getByPlaceholderText('Old CRM'), { target: { value: 'By hand' } })
  fireEvent.click(screen.getByRole('button', { name: 'Review 1 row' }))
  const findSent = () => asked.mock.calls.find(([{ url }]) => url.includes('startCrmImport'))?.[0].data
  await vi.waitFor(() => expect(findSent()).toMatchObject({ columns: ['external_id', 'name', '', ''] }))
})

// The first row has both a person and a company, the second only a company, so the notice is
// limited to rows that name a person.
test('the company of a person is said to stay out', async () => {
  open('No,Name,Company\n1,Mira,Linden\n2,,Harbour')
  expect(await screen.findByText(/^“Company” stays out where a person is named/)).toBeTruthy()
})

// Both numbers are Turkish ones written without a country code. With Norway none of them fits, and
// the notice has to go again once the country is right.
test('a country that none of the phone numbers fits is called so before anything is sent', async () => {
  open('No,Name,Phone\n1,Mira,0532 123 45 67\n2,Baran,0216 555 12 34')
  const label = 'Phone numbers without a country code are in'
  await screen.findByRole('combobox', { name: label })
  await choose(label, 'Norway')
  await screen.findByText('None of the first phone numbers fits this country.')
  await choose(label, 'Türkiye')
  expect(screen.queryByText('None of the first phone numbers fits this country.')).toBeNull()
})

// Neither head is understood, so the button stays disabled even with a source. Choosing the column
// of the names is enough, although no column holds ids.
test('once somebody has said where the names stand, the rows are known by them', async () => {
  open('Wer,Wo\nMira,Ankara\nBaran,Izmir')
  fireEvent.change(await screen.findByPlaceholderText('Old CRM'), { target: { value: 'By hand' } })
  const review = screen.getByRole<HTMLButtonElement>('button', { name: 'Review 2 rows' })
  expect(review.disabled).toBe(true)
  await choose('Name', 'Wer')
  expect(screen.queryByText('Map the customer name and a stable source ID column.')).toBeNull()
  expect(review.disabled).toBe(false)
})

// The notice depends on whether a column is chosen for the price and not on what it holds: even
// Code, with K1 in it, makes it go.
test('a price list without a column of prices says so before anything comes in', async () => {
  open('Code,Product\nK1,Kayak')
  const said = 'No column holds prices: new products would come in with a price of 0.'
  expect(await screen.findByText(said)).toBeTruthy()
  await choose('Unit price', 'Code')
  expect(screen.queryByText(said)).toBeNull()
})

// The format is recognised from the heads alone. Status is not mapped and leaves an empty string
// at its position, Order goes to the workspace's own field for deals, and without a column of
// customer ids the customers are known by name.
test('a table of deals is known as one, and its customers by their names', async () => {
  const asked = open(
    'Title,Customer,Status,Stage,Amount,Currency,Order\nBoats,Fern,Open,Offer,900,TRY,A1\nOars,Fern,Open,Offer,9,TRY,A2',
    { properties: [{ id: 'order', key: 'order', name: 'Order', current: { target: 'RECORD', type: 'text' } }] },
  )
  expect((await screen.findByRole('combobox', { name: 'In the file' })).textContent).toBe('Customers with deals')
  fireEvent.change(screen.getByPlaceholderText('Old CRM'), { target: { value: 'By hand' } })
  fireEvent.click(screen.getByRole('button', { name: 'Review 2 rows' }))
  const findSent = () => asked.mock.calls.find(([{ url }]) => url.includes('startCrmImport'))?.[0].data
  await vi.waitFor(() =>
    expect(findSent()).toMatchObject({
      format: 'DEALS',
      columns: ['title', 'name', '', 'stage', 'amount', 'currency', 'own_order'],
      constants: { id_from: 'name' },
    }),
  )
})

// The same word Offer stands below both heads, but only Stage is recognised. There is no title in
// either case, and nobody complains about that. The number of complaints also says whether the
// button has to be disabled.
test.each([
  ['Stage', 0],
  ['Town', 1],
])('deals need no titles, but a stage: beside a column “%s” there are %i complaints', async (head, complaints) => {
  open(`Customer,Phone,Amount,${head}\nMira,+493012345678,1500,Offer`)
  await screen.findByText('Mira')
  await choose('In the file', 'Customers with deals')
  expect(screen.getByText('1,500 IRR')).toBeTruthy()
  expect(screen.queryAllByText('Choose the column with the stages of the deals.')).toHaveLength(complaints)
  fireEvent.change(screen.getByPlaceholderText('Old CRM'), { target: { value: 'By hand' } })
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Review 1 row' }).disabled).toBe(!!complaints)
})

// The editor is replaced by one that saves the id new at once. The server already offers a mapping
// with that id, so its name appears in the field as soon as it is chosen.
test('a mapping that somebody makes for a file is chosen for it', async () => {
  open(`${formatOf('RIRIDA_GROWTH_CSV_V1').header!.join()}\n1,PERSON,Mira,,,,,,,`, {
    mappings: [{ id: 'new', name: 'Their names', archived: false }],
  })
  fireEvent.click(await screen.findByRole('button', { name: 'New mapping' }))
  await vi.waitFor(() =>
    expect(screen.getByRole('combobox', { name: 'Reviewed mapping' }).textContent).toBe('Their names'),
  )
})

// Offer is a stage here and is not complained about, Angebot is not. The mapping leads Angebot to
// the stage sales-offer, and then no unknown name is left.
test('whoever brings deals reads beforehand which of their stages have other names here, until a mapping says so', async () => {
  open('Customer,Deal,Stage\nMira,Boats,Offer\nBaran,Oars,Angebot', {
    pipelines: [{ id: 'sales', name: 'Sales', stages: [{ id: 'sales-offer', name: 'Offer' }] }],
    mappings: [
      { id: 'new', name: 'Theirs', archived: false, stages: [{ theirs: 'Angebot', stage_id: 'sales-offer' }] },
    ],
  })
  expect(await screen.findByText('No stage has these names here: Angebot')).toBeTruthy()
  await choose('Reviewed mapping', 'Theirs')
  expect(screen.queryByText(/^No stage has these names/)).toBeNull()
})

test.each([
  ['manages the CRM', true],
  ['only imports', false],
])('whoever %s finds what they may bring, and archived mappings if they can restore them', async (_, configure) => {
  // Changes the object that the mocked hook hands out, so it has to happen before the page is
  // drawn. It is set back to true afterwards, because the other tests count on it.
  access.capabilities.configure = configure
  onTestFinished(() => void (access.capabilities.configure = true))
  open(`${formatOf('RIRIDA_GROWTH_CSV_V1').header!.join()}\n1,PERSON,Mira,,,,,,,`, {
    mappings: [
      { id: 'old', name: 'Old names', archived: true },
      { id: 'new', name: 'New names', archived: false },
    ],
  })
  // Closes the list again with Escape, since the next call looks for options on the whole screen
  // and would otherwise find those of both lists.
  async function findOptions(label: string) {
    const field = await screen.findByRole('combobox', { name: label })
    fireEvent.keyDown(field, { key: 'Enter' })
    const options = await screen.findAllByRole('option')
    fireEvent.keyDown(options[0]!, { key: 'Escape' })
    return options.map(({ textContent }) => textContent)
  }
  const offered = await findOptions('Reviewed mapping')
  // Keeping the names as they are comes first, and archived mappings come last, although the
  // server gives the archived one first.
  expect(offered).toEqual(['The same names as here', 'New names', ...(configure ? ['Old names · Archived'] : [])])
  expect((await findOptions('In the file')).includes('Products and services')).toBe(configure)
  expect(!!screen.queryByText('Products are imported by those who manage the CRM.')).toBe(!configure)
})
