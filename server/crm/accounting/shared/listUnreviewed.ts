/*
 * Matches each binding with its connection and account, read in one go, and answers with account
 * ids that `readBalances` turns into `reviewRequired`.
 */
import type { RecordOf } from '#common/core/records.ts'
import { needsReview } from '#common/crm/accounting/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** Accounts whose source has begun anew since somebody has looked whose they are: they may mean another company by now. */
export async function listUnreviewed(bindings: readonly RecordOf<'CrmAccountingBinding'>[], c: Pick<Reading, 'list'>) {
  if (!bindings.length) return []
  // Without duplicates there are never more ids than bindings, so the limits below cut nothing
  // off.
  const idsOf = (name: 'connection_id' | 'resource_id') => [...new Set(bindings.map(binding => binding[name]))]
  const [connections, accounts] = await Promise.all([
    c.list('CrmAccountingConnection', { query: { id: idsOf('connection_id') }, limit: bindings.length }),
    c.list('CrmAccountingResource', { query: { id: idsOf('resource_id') }, limit: bindings.length }),
  ])
  return bindings.flatMap(binding => {
    const connection = connections.find(({ id }) => id === binding.connection_id)
    const account = accounts.find(({ id }) => id === binding.resource_id)
    // A connection or account that was not found counts as unreviewed too. Two bindings of one
    // account can yield its id twice.
    return connection && account && !needsReview(binding, connection, account) ? [] : binding.resource_id
  })
}
