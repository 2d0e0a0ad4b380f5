import { packWorkbook } from '#client/core/files/packWorkbook.ts'
import { readPhonebook } from '#client/crm/messaging/phonebooks/data.ts'
import type { RecordOf } from '#common/core/records.ts'

/** A phone book at a provider as a file, which people then look through as any other. `account`: where its ids come from. */
export async function readPhonebookFile({ id: group_id, name }: RecordOf<'PhonebookGroup'>) {
  const { account, entries } = await readPhonebook({ group_id })
  const columns = ['Source ID', 'Name', 'Phone'].map(title => ({ title, isText: true }))
  const rows = entries.map(({ id, name, phone }) => [id, name, phone])
  return { account, file: new File([packWorkbook([{ title: name, columns, rows }], 'Table', false)], `${name}.xlsx`) }
}
