import { isLost } from '#common/crm/records/recordLabels.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'

/** Those that take the place of another quotation, or of one of `ids`, once they are accepted, and whether they were. */
async function readAmendments({ asSystem }: Pick<Reading, 'asSystem'>, ids?: string[]) {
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
  return amendments.map(({ id, status, replaces_id }) => ({
    id,
    status,
    replaces_id: replaces_id!,
    isHolding: status === 'ACCEPTED' || holding.has(id),
  }))
}
const replacedBy = (amendments: Awaited<ReturnType<typeof readAmendments>>) =>
  amendments.flatMap(({ isHolding, replaces_id }) => (isHolding ? replaces_id : []))

/** Those among these quotations in whose place the customer has accepted another. */
export const findReplaced = async (c: Pick<Reading, 'asSystem'>, ids: string[]) =>
  replacedBy(await readAmendments(c, ids))

/** The same of all, whose amounts would be counted twice, with the open offers that were to take the place of one of them. */
export async function findUncounted(c: Pick<Reading, 'asSystem'>) {
  const amendments = await readAmendments(c)
  const replaced = new Set(replacedBy(amendments))
  const overtaken = amendments.filter(
    ({ status, isHolding, replaces_id }) => !isHolding && !isLost(status) && replaced.has(replaces_id),
  )
  return [...replaced, ...overtaken.map(({ id }) => id)]
}
