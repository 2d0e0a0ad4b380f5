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
