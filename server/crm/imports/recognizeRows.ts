import { job, type Working } from '#server/core/jobs/jobs.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { findCustomerOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import { asImporter } from '#server/crm/imports/asImporter.ts'
import { findUnclearDeals } from '#server/crm/imports/dealsOfRows.ts'
import { isAnybodys } from '#server/crm/imports/namesakes.ts'

interface Recognized {
  workspace: string
  /** Who has said whose they are, by e-mail. */
  by: string
  import_id: string
  /** The `sourceKey` that these rows have in common. */
  key: string
  customer_id: string
}

/**
 * Each deal of a customer has a row. Once somebody has said of one of them whose it is, the others are known by their ID, as they would be in
 * the next file.
 */
export const recognizeRows = job<Recognized>('recognizeCrmRows', { about: 'import_id' })

const fields = ['id', 'keys', 'external_id', 'title', 'input', 'likeness'] as const

/** So many are stored together: who decides on another row of the import waits for them. */
const ROWS = 50

export async function recognizeInTurn(
  { workspace, by, import_id, key, customer_id }: Recognized,
  { change }: Pick<Working<never>, 'change'>,
) {
  const recognizeSome = () =>
    change(async system => {
      const c = await asImporter(by, workspace, system)
      if (!c) return false
      const query = { import_id, keys: key, state: 'DUPLICATE' } as const
      const waiting = toRecords(await c.asSystem.lean('CrmImportRow', fields, { query }))
      const others = waiting
        .filter(row => ['CONTACT', 'NAME'].includes(row.likeness?.by ?? '') && !isAnybodys(row))
        .slice(0, ROWS)
      const customer = await findCustomerOf({ customer_id }, c.asSystem)
      if (!others.length || !customer || customer.erased_at) return false
      const { name } = customer
      const known = others.map(row => ({ row, likeness: { by: 'SOURCE', id: customer_id, name } as const }))
      const unclear = await findUnclearDeals(known, c)
      for (const { row, likeness } of known) {
        const patch = unclear.has(row)
          ? { likeness: { ...likeness, by: 'DEAL' as const } }
          : { likeness, state: 'READY' as const }
        await c.asSystem.update('CrmImportRow', row.id, ({ state }) => (state === 'DUPLICATE' ? patch : {}))
      }
      return true
    })
  while (await recognizeSome());
}
