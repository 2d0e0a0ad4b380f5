import type { Patch, RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'

const empty: Patch<'CrmImportRow'> = {
  keys: [],
  title: null,
  input: null,
  corrected: null,
  likeness: null,
  problem: null,
  evidence: null,
  correction_evidence: null,
  duplicate_review: null,
}

/** So many rows are emptied together. */
const ROWS = 500

/**
 * Takes all that import rows say of these customers out of them: of the profiles themselves, and of whoever has one of their numbers or
 * addresses. By what other systems know them stays, so that no import brings them back.
 */
export async function emptyImportRows(profiles: readonly RecordOf<'CrmCustomer'>[], c: Changing) {
  const links = await c.asSystem.list('CrmLinkedSource', {
    query: { customer_id: profiles.map(({ id }) => id) },
    limit: 100 * profiles.length,
  })
  const keys = [
    ...profiles.flatMap(({ id, contact_keys = [], retired_contacts = [] }) => [
      id,
      ...contact_keys,
      ...retired_contacts.map(({ normalized_value }) => normalized_value),
    ]),
    ...links.map(({ key }) => key),
  ]
  for (;;) {
    const rows = await c.asSystem.list('CrmImportRow', { query: { keys }, limit: ROWS })
    for (const { id, state } of rows) {
      const skipped = { state: 'DECIDED', decision: 'SKIP', decided_at: new Date().toISOString() } as const
      await c.asSystem.update('CrmImportRow', id, { ...empty, ...(state !== 'DECIDED' && skipped) })
    }
    if (rows.length < ROWS) break
  }
  for (;;) {
    const query = { customer_id: profiles.map(({ id }) => id) }
    const events = await c.asSystem.list('CrmSourceEvent', { query, limit: ROWS })
    for (const { id } of events) await c.asSystem.remove('CrmSourceEvent', id)
    if (events.length < ROWS) break
  }
}
