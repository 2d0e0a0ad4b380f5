/*
 * Tests the reading of customer and product tables from start to end, with workbooks that are
 * built here in memory and with plain text. `parts` writes the XML of a small workbook, `pack`
 * zips it, and `read` or `refusal` puts it through `readSource`. The cells name shared texts and
 * styles by their position in `parts`, so that a change of order there changes what many tests
 * expect. Some tests go on to `checkColumns` and `checkDeclared`, which judge the table that was
 * read.
 */
import { strToU8, zipSync } from 'fflate'
import { expect, test } from 'vitest'
import { checkDeclared, readSource } from '#common/crm/imports/readSource.ts'
import { checkColumns, columnsOf, currencyInCell, guessColumns } from '#common/crm/imports/sourceColumns.ts'
import { formatOf } from '#common/crm/imports/sourceFormats.ts'

const MAIN = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main'
const OFFICE = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships'
const PACKAGE = 'http://schemas.openxmlformats.org/package/2006/relationships'

/**
 * Makes the type from the file name: "xl/officeDocument.xml" gives "officeDocument" and
 * "worksheet1.xml" gives "worksheet". The ids count from r0, which the sheet in the workbook
 * refers to.
 */
const relations = (...targets: string[]) =>
  `<Relationships xmlns="${PACKAGE}">${targets.map((target, at) => `<Relationship Id="r${at}" Type="${OFFICE}/${target.replace(/.*\//, '').replace(/\d*\.xml$/, '')}" Target="${target}"/>`).join('')}</Relationships>`

/** A workbook with these rows in XML, written as some programs do: with a prefix. */
const parts = (rows: string, more = ''): Record<string, string> => ({
  '_rels/.rels': relations('xl/officeDocument.xml'),
  'xl/officeDocument.xml': `<x:workbook xmlns:x="${MAIN}" xmlns:o="${OFFICE}"><x:sheets><x:sheet name="Customers" o:id="r0"/></x:sheets></x:workbook>`,
  'xl/_rels/officeDocument.xml.rels': relations('worksheet1.xml', 'sharedStrings.xml', 'styles.xml'),
  'xl/sharedStrings.xml': `<sst xmlns="${MAIN}"><si><t>ID</t></si><si><r><t>Na</t></r><r><t>me</t></r></si><si><t>Linden_x000D_</t></si></sst>`,
  'xl/styles.xml': `<styleSheet xmlns="${MAIN}"><numFmts><numFmt numFmtId="170" formatCode="00000000"/><numFmt numFmtId="171" formatCode="[$₺-41F]#,##0.00"/></numFmts><cellXfs><xf numFmtId="0"/><xf numFmtId="170"/><xf numFmtId="14"/><xf numFmtId="4"/><xf numFmtId="9"/><xf numFmtId="171"/></cellXfs></styleSheet>`,
  'xl/worksheet1.xml': `${more}<worksheet xmlns="${MAIN}"><cols><col hidden="1"/></cols><sheetData>${rows}</sheetData></worksheet>`,
})
const pack = (files: Record<string, string>) =>
  zipSync(Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)])))
const read = (bytes: Uint8Array, name = 'customers.xlsx') => readSource({ name, bytes, language: 'en' })
/**
 * Gives the headers if the file is read and the code of the issue if it is refused, so that one
 * table of cases can expect either.
 */
const refusal = (bytes: Uint8Array, name?: string) => {
  try {
    return read(bytes, name).headers
  } catch (error) {
    return (error as { issue?: string }).issue
  }
}
/**
 * The heads are "ID" and "Name" from the shared texts, and "Since" written in the cell. No cell
 * says its place, so the reader has to count columns.
 */
const head = '<row r="1"><c t="s"><v>0</v></c><c t="s"><v>1</v></c><c t="str"><v>Since</v></c></row>'

test('a workbook keeps what people have typed, and says which cells a program may have changed', () => {
  // Style 1 pads to eight digits, so 12345 becomes 00012345; style 2 is a date. 1.2E+3 is written
  // out as 1200. 12345678901234567 has 17 digits, more than the 15 that count as certain, and
  // stays as stored but is marked. The formula without a value is an error. Row 4 is empty and
  // left out, yet the rows after it keep their own line numbers.
  const table = read(
    pack(
      parts(`${head}
        <row r="3" hidden="1"><c r="A3" s="1"><v>12345</v></c><c r="B3" t="s"><v>2</v></c><c r="C3" s="2"><v>45000</v></c></row>
        <row r="4"/>
        <row r="5"><c r="A5"><v>1.2E+3</v></c><c r="B5" t="inlineStr"><is><t>Mira</t></is></c></row>
        <row r="6"><c r="A6"><v>12345678901234567</v></c><c r="B6"><f>A1</f></c></row>`),
    ),
  )
  expect(table).toMatchObject({
    headers: ['ID', 'Name', 'Since'],
    rows: [
      ['00012345', 'Linden\r', '2023-03-15'],
      ['1200', 'Mira', ''],
      ['12345678901234567', '', ''],
    ],
    lines: [3, 5, 6],
    numbers: [2, 0, 0],
    odd: [
      { line: 3, column: 2, kind: 'DATE' },
      { line: 6, column: 0, kind: 'UNSAFE_NUMBER' },
      { line: 6, column: 1, kind: 'ERROR' },
    ],
    hidden: { sheet: false, columns: true, rows: 1 },
  })
  const columns = columnsOf(formatOf('CUSTOMERS'), [])
  // The third column is left unchosen, and so its date is in none of the issues below.
  const chosen = guessColumns(table.headers, columns)
  expect(chosen).toEqual(['external_id', 'name', ''])
  expect(checkColumns(table, chosen, columns)).toEqual({
    issues: [
      { code: 'UNSAFE', column: 'ID', line: 6 },
      { code: 'UNPLAIN', column: 'Name', line: 6 },
    ],
    count: 2,
    numbers: 2,
  })
  expect(() => checkDeclared(table, formatOf('RIRIDA_CUSTOMER_CSV_V1'))).toThrow('Use the exact declared column names')
  // What is stored as a number counts as much as a formula, but for an amount.
  const own = { ...formatOf('RIRIDA_CUSTOMER_CSV_V1'), header: table.headers }
  // Without the date, the other odd cells stand in row 6. Row 3 is still named, because the first
  // plain number of the ID column stands there and the lowest line is reported.
  expect(() => checkDeclared({ ...table, odd: table.odd.slice(1) }, own)).toThrow(/Row: 3$/)
  // The 9 has an amount format, which a column named "amount" may have. #N/A has a text of its
  // own, so it is not listed among the odd cells and does not refuse the table.
  const paid = read(pack(parts(`${head}<row><c t="s"><v>1</v></c><c s="3"><v>9</v></c><c t="e"><v>#N/A</v></c></row>`)))
  const ofDeals = { ...own, header: ['ID', 'amount', 'Since'] }
  expect(() => checkDeclared({ ...paid, headers: ofDeals.header }, ofDeals)).not.toThrow()
})

test('what a spreadsheet shows otherwise or has computed comes in where it can mean one thing only', () => {
  const products = columnsOf(formatOf('PRODUCTS'), [])
  const since = { name: 'own_since', title: ['Since', 'از', 'Beri'], type: 'day' } as const
  const check = (columns: string[], cells: string) => {
    const table = read(pack(parts(`${head}<row r="2">${cells}</row>`)))
    const { issues } = checkColumns(table, columns, [...products, since])
    // Needed columns that a case leaves out are no matter here. The column in an issue is the head
    // in the file, not the field chosen for it.
    return [table.rows[0], issues.flatMap(({ code, column }) => (code === 'NEEDED' ? [] : `${code} ${column}`))]
  }
  const shown = '<c s="3"><v>1234.5</v></c>'
  // 17 digits are more than 15, so the value is rounded to 15 and comes out as 0.3.
  const computed = '<c s="3"><f>0.1+0.2</f><v>0.30000000000000004</v></c>'
  const joined = '<c t="str"><f>A1</f><v>Kayak</v></c>'
  const day = '<c s="2"><v>45355</v></c>'
  expect(check(['unitPrice', 'name', 'own_since'], shown + joined + day)).toEqual([
    ['1234.5', 'Kayak', '2024-03-04'],
    [],
  ])
  // The same computed text that was accepted as a name is an issue as a code, and so is a date as
  // a name.
  expect(check(['unitPrice', 'code', 'name'], computed + joined + day)).toEqual([
    ['0.3', 'Kayak', '2024-03-04'],
    ['UNPLAIN Name', 'UNPLAIN Since'],
  ])
  // Style 5 has the lira sign in its pattern. The sign is put behind the number, where
  // `currencyInCell` finds it.
  const [[lira]] = check(['unitPrice', 'name', ''], `<c s="5"><v>1234.5</v></c>${joined}`) as [[string]]
  expect([lira, currencyInCell(lira)]).toEqual(['1234.5 ₺', 'TRY'])
  // An amount is no plain code, and 0.15 in the percent style is no plain price.
  expect(check(['code', '', 'unitPrice'], `${shown}${joined}<c s="4"><v>0.15</v></c>`)[1]).toEqual([
    'UNPLAIN ID',
    'UNPLAIN Since',
  ])
})

test('what our tables keep from being a formula is the same text again, also once it was saved as a workbook', () => {
  const texts = ["'-10% Set", "'=SUM Group", "'t Hart"]
  const rows = texts.map(text => `<row><c><v>7</v></c><c t="inlineStr"><is><t>${text}</t></is></c></row>`)
  // In the text the second column is only "x", so the names stand in column 0 there and in column
  // 1 of the workbook. The apostrophe of "'t Hart" stays, as no sign of a formula follows it.
  const saved = [
    read(pack(parts(head + rows.join('')))),
    read(strToU8(['ID', ...texts].join(',x\n') + ',x'), 'list.csv'),
  ]
  expect(saved[0]!.rows.map(cells => cells[1])).toEqual(['-10% Set', '=SUM Group', "'t Hart"])
  expect(saved[1]!.rows.map(cells => cells[0])).toEqual(['-10% Set', '=SUM Group', "'t Hart"])
})

test('the heads of a table can stand below its title', () => {
  const title = '<row r="1"><c t="str"><v>Customers of 1405</v></c></row>'
  const heads = '<row r="3"><c t="s"><v>0</v></c><c t="s"><v>1</v></c></row>'
  const sheet = pack(parts(`${title}${heads}<row r="4"><c><v>7</v></c><c t="s"><v>2</v></c></row>`))
  const text = strToU8('Customers of 1405;\n\nID;Name\n7;Linden\n')
  for (const table of [read(sheet), read(text, 'list.csv')])
    expect(table).toMatchObject({ headers: ['ID', 'Name'], rows: [['7', expect.stringMatching('Linden')]], lines: [4] })
})

test('a blank beside or below a table is nothing', () => {
  // F is two columns beyond the last head. In row 3 the blank is all there is, so that row has to
  // vanish.
  const blank = '<c r="F2" t="inlineStr"><is><t xml:space="preserve"> </t></is></c>'
  const rows = `<row r="2"><c r="A2"><v>7</v></c>${blank}</row><row r="3">${blank.replace('F2', 'F3')}</row>`
  const heads = head.replace('</row>', `${blank.replace('F2', 'F1')}</row>`)
  for (const table of [read(pack(parts(heads + rows))), read(strToU8('ID,Name,Since,,\n7,,,, \n'), 'list.csv')])
    expect(table).toMatchObject({ headers: ['ID', 'Name', 'Since'], rows: [['7', '', '']] })
})

const sound = parts(`${head}<row><c><v>1</v></c></row>`)
const packed = pack(sound)
/** The same archive, with another size in its directory. */
function misdeclare(bytes: Uint8Array, size: number) {
  // A copy, as the other cases go on using `packed`.
  const copy = bytes.slice()
  const view = new DataView(copy.buffer)
  for (let at = 0; at < copy.length - 46; at++) {
    // The size is changed in front of the data and in the directory alike. If only one were
    // changed, opening would already fail because the two differ, and 20 would never get as far as
    // unpacking.
    if (view.getUint32(at, true) === 0x04034b50) view.setUint32(at + 22, size, true)
    if (view.getUint32(at, true) === 0x02014b50) view.setUint32(at + 24, size, true)
  }
  return copy
}
// Byte 60 lies in the packed data of the first part, which begins at 30 + 11 = 41, behind the
// header and "_rels/.rels". The directory stays whole, so the damage shows only on reading.
// Cutting off 200 bytes takes the end record away, and nothing can be opened.
test.each([
  ['is sound', packed, ['ID', 'Name', 'Since']],
  ['is cut off', packed.slice(0, -200), 'archive'],
  ['has lost some bytes', packed.map((byte, at) => (at === 60 ? byte ^ 255 : byte)), 'damaged'],
  ['says that it unpacks to gigabytes', misdeclare(packed, 4_000_000_000), 'expands'],
  ['unpacks to more than it says', misdeclare(packed, 20), 'expands'],
  ['holds a program', pack({ ...sound, 'xl/vbaProject.bin': '' }), 'macro'],
  ['names something of itself many times', pack(parts(head, '<!DOCTYPE a [<!ENTITY b "bb">]>')), 'damaged'],
  ['is no workbook', strToU8('ID,Name'), 'archive'],
])('whoever chooses a workbook that %s hears so', (_, bytes, said) => expect(refusal(bytes)).toEqual(said))

// The ending is compared in capitals, so "a.TSV" is read, while "a.xls" is refused before its text
// is looked at. In "a.txt" the tab has to be found from the text itself.
test.each([
  ['"ID";Name\n1;"+98 21"', 'a.csv', ['ID', 'Name']],
  ['ID\tName\n1\tMira', 'a.TSV', ['ID', 'Name']],
  ['ID\tName\n1\tMira', 'a.txt', ['ID', 'Name']],
  ['ID,Name\n1', 'a.csv', 'width'],
  ['ID,ID\n1,2', 'a.csv', 'headers'],
  ['ID,Name\n\n', 'a.csv', 'noRows'],
  ['ID,Name\n1, "Mira"', 'a.csv', 'quote'],
  ['ID,Name\n1,Mira', 'a.xls', 'fileType'],
])('a table of text comes in only if no cell can have slipped: %s', (text, name, said) =>
  expect(refusal(strToU8(text), name)).toEqual(said),
)
