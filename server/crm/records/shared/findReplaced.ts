import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'

/** Those quotations, or those among `ids`, in whose place the customer has accepted another: their amounts would be counted twice. */
export async function findReplaced({ asSystem }: Pick<Reading, 'asSystem'>, ids?: string[]) {
  const found = await asSystem.lean('CrmRecord', ['id', 'status', 'replaces_id'], {
    query: { kind: 'QUOTE', ...(ids && { amends_id: ids }) },
    where: [{ field: 'replaces_id', texts: [''], isNot: true }],
  })
  const amendments = toRecords(found).filter(({ status }) => status !== 'VOIDED')
  // What was accepted holds while the next version is written.
  const others = amendments.flatMap(({ id, status }) => (status === 'ACCEPTED' ? [] : id))
  const versions = others.length
    ? toRecords(await asSystem.lean('CrmQuoteVersion', ['record_id', 'outcome'], { query: { record_id: others } }))
    : []
  const holding = new Set(
    versions.flatMap(({ record_id, outcome }) => (outcome?.status === 'ACCEPTED' ? record_id : [])),
  )
  return amendments.flatMap(({ id, status, replaces_id }) =>
    status === 'ACCEPTED' || holding.has(id) ? replaces_id! : [],
  )
}
