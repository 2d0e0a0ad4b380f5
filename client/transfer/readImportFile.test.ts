import { expect, test } from 'vitest'
import { readImportFile } from '#client/transfer/readImportFile.ts'

const bytes = (text: string, encoding: BufferEncoding) => Uint8Array.from(Buffer.from(text, encoding))

test.each([
  ['Unicode', bytes('Title\nسلام', 'utf8')],
  ['what older spreadsheet programs write', bytes('Title\n\xd3\xe1\xc7\xe3', 'latin1')],
  ['UTF-16', bytes('\uFEFFTitle\nسلام', 'utf16le')],
])('Persian is read in %s', async (_, content) => {
  const { kind, table, counts } = await readImportFile(new File([content], 'tasks.csv'), 'fa')
  expect([kind, table?.rows, counts.tasks]).toEqual(['workspace_csv', [{ Title: 'سلام' }], 1])
})

test.each([
  ['Görevler, ışık', 'G\xf6revler, \xfd\xfe\xfdk'],
  ['گزارش مالی', '\x90\xd2\xc7\xd1\xd4 \xe3\xc7\xe1\xed'],
])('older files in other languages than the reader has are read too: %s', async (title, content) => {
  const { table } = await readImportFile(new File([bytes(`Title\n"${content}"`, 'latin1')], 'tasks.csv'), 'en')
  expect(table?.rows).toEqual([{ Title: title }])
})

test.each([
  ['workbook', 'PK\x03\x04\x14\0,"'],
  ['picture', '\x89PNG\r\n\x1a\n'],
])('a %s is no table', async (_, text) => {
  const file = new File([bytes(text, 'latin1')], 'tasks.csv')
  await expect(readImportFile(file, 'en')).rejects.toMatchObject({ importIssue: 'fileType' })
})
