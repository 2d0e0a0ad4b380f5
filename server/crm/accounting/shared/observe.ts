import { toDayKey } from '#common/core/days.ts'
import { compareDecimals, type Decimal } from '#common/core/decimals.ts'
import type { Patch } from '#common/core/records.ts'
import { type AccountingFacts, type Observed, stateOf } from '#common/crm/accounting/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { connectionClosed, rowsConflict, tooManyRowsToday } from '#server/crm/accounting/errors.ts'
import { facts as factShape, type ObservedRow } from '#server/crm/accounting/inputs.ts'
import { accountOf, resourceId } from '#server/crm/accounting/resourceId.ts'
import { reviewRows } from '#server/crm/accounting/reviewRows.ts'

/** So many rows a workspace can bring in on one day. */
const MOST_ROWS_A_DAY = 200_000

type Source = Pick<Observed, 'sourceScope' | 'origin' | 'evidence'>

async function countRows(rows: number, c: Changing) {
  await waitForTurn(c.queries, `accounting rows of ${c.caller.workspace}`)
  const id = fixedId(c.caller.workspace, 'accounting')
  const day = toDayKey(new Date())
  const [known] = await c.asSystem.list('CrmAccountingIntake', { query: { id } })
  const taken = (known?.day === day ? known.rows : 0) + rows
  if (taken > MOST_ROWS_A_DAY) throw tooManyRowsToday(MOST_ROWS_A_DAY)
  if (known) await c.asSystem.update('CrmAccountingIntake', id, { day, rows: taken })
  else await c.asSystem.create('CrmAccountingIntake', { id, day, rows: taken })
}

/** An open invoice asks for money: what is left of it is not known to be nothing. */
function isOpen({ resourceType, outstanding }: Observed, state: ReturnType<typeof stateOf>) {
  if (resourceType !== 'INVOICE' || state === 'DRAFT' || state === 'CANCELLED') return false
  return outstanding ? compareDecimals(outstanding, '0') > 0 : state !== 'PAID'
}

/** What follows from what was said of a record of an accounting system. */
function headOf(observed: Observed) {
  const { connection_id, resourceType, invoiceExternalId, status } = observed
  const state = resourceType === 'INVOICE' || resourceType === 'CREDIT_NOTE' ? stateOf(status) : null
  return {
    ...observed,
    account_id: accountOf(connection_id, observed),
    invoice_id: invoiceExternalId ? resourceId(connection_id, 'INVOICE', invoiceExternalId) : null,
    state,
    is_open: isOpen(observed, state),
  }
}

type Fact = keyof AccountingFacts
type Basis = 'status' | 'total' | 'paid' | 'outstanding'

const isOther = (one?: Decimal | null, other?: Decimal | null) =>
  one && other ? compareDecimals(one, other) !== 0 : !!one !== !!other

/** On what a fact rests: once that has changed, nobody knows whether it still holds. */
const restsOn: Partial<Record<Fact, readonly Basis[]>> = {
  paid: ['status', 'outstanding'],
  outstanding: ['status', 'total', 'paid'],
  net: ['total'],
  lines: ['total'],
  receipts: ['status', 'paid', 'outstanding'],
  paidOn: ['status'],
}

/** How it has ended, if it asks for no money any more. What is overdue, or was a draft, asks for the same as before. */
const endOf = ({ status }: Observed) => {
  const state = stateOf(status)
  return state === 'PAID' || state === 'CANCELLED' ? state : undefined
}

/** A table says nothing of what it has no column for: that stays as it was known. An empty cell empties it. */
function withKnown(observed: Observed, before: Observed): Observed {
  const hasChanged = (field: Basis) =>
    field === 'status'
      ? endOf(observed) !== endOf(before)
      : observed[field] !== undefined && isOther(observed[field], before[field])
  const kept = (Object.keys(factShape) as Fact[]).filter(
    field => observed[field] === undefined && !restsOn[field]?.some(hasChanged),
  )
  return { ...observed, ...Object.fromEntries(kept.map(field => [field, before[field]])) }
}

/** What is known of a record once this was said, by what was known before. The source may mean another one if it has begun anew. */
export const headAfter = (observed: Observed, before?: Observed) =>
  headOf(
    before?.sourceGeneration === observed.sourceGeneration && observed.evidence?.format === 'CSV'
      ? withKnown(observed, before)
      : observed,
  )

/**
 * Keeps what an accounting system has said: all of it, or nothing if some of it conflicts with what it has said before. What is known
 * already changes nothing. It answers what has become of each row.
 */
export async function observe(
  connection_id: string,
  rows: readonly ObservedRow[],
  { sourceScope, origin, evidence }: Source,
  c: Changing,
) {
  await waitForTurn(c.queries, `observations of ${connection_id}`)
  // Changes nothing, but all rows are stored within it.
  const connection = await c.asSystem.update('CrmAccountingConnection', connection_id, {})
  if (connection.disconnected) throw connectionClosed()
  const { reviewed, resources } = await reviewRows(connection_id, rows, c)
  const conflicts = reviewed.filter(({ classification }) => classification === 'CONFLICT')
  if (conflicts.length) {
    const shown = conflicts.slice(0, 50).map(({ line, reason }) => ({ line, reason }))
    throw rowsConflict(conflicts.length).with({ conflicts: shown })
  }
  const observedAt = new Date().toISOString()
  const updates = new Map<string, Patch<'CrmAccountingResource'>>()
  for (const { classification, row, resource_id, observation_id } of reviewed) {
    if (classification !== 'NEW' && classification !== 'UPDATE') continue
    const { facts, expectedResourceRevision: _, ...said } = row
    const before = resources.get(resource_id)
    const observed: Observed = {
      ...facts,
      ...said,
      connection_id,
      sourceScope,
      observedAt,
      observation: (before?.observation ?? 0) + 1,
      origin,
      evidence: evidence ?? null,
    }
    const options = { within: connection, isFree: true }
    // The observation says what the file has said, or the same file would contradict it the next time.
    const head = headAfter(observed, before)
    const { account_id } = head
    await c.asSystem.create(
      'CrmAccountingObservation',
      { id: observation_id, ...observed, resource_id, account_id },
      options,
    )
    if (!before)
      await c.asSystem.create('CrmAccountingResource', { id: resource_id, ...head, sourceIdentityRevision: 1 }, options)
    // What was so earlier, and arrives late, is only noted.
    else if (before.asOf > observed.asOf) updates.set(resource_id, { observation: observed.observation })
    else {
      // What is no longer said is unknown now.
      const unsaid = Object.fromEntries(Object.keys(factShape).map(field => [field, null]))
      const isSameSource = before.sourceGeneration === observed.sourceGeneration
      updates.set(resource_id, {
        ...unsaid,
        ...head,
        sourceIdentityRevision: before.sourceIdentityRevision + Number(!isSameSource),
      })
    }
  }
  await c.asSystem.updateAll('CrmAccountingResource', updates)
  // Comes last: others who bring something in wait for it.
  await countRows(rows.length, c)
  return reviewed
}
