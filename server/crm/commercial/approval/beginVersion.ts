import { addWorkdays } from '#common/calendar/addWorkdays.ts'
import { normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { usualDocumentRules } from '#common/crm/commercial/approval/records.ts'
import type { SavedQuoteVersion } from '#common/crm/commercial/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'
import { editingOver, productTwice, statusInTheWay } from '#server/crm/commercial/approval/errors.ts'
import { readPolicy } from '#server/crm/commercial/approval/readReadiness.ts'
import { readQuoteDay } from '#server/crm/commercial/shared/readQuoteDay.ts'

/** What becomes of a quotation with its next version, unless the rules of the workspace have it stay as it is. */
export async function beginVersion(
  { id: record_id, status, quote_version }: Pick<RecordOf<'CrmRecord'>, 'status'> & Partial<RecordOf<'CrmRecord'>>,
  {
    document: { lines, validUntil },
    pricingSelections = [],
  }: Pick<SavedQuoteVersion, 'document' | 'pricingSelections'>,
  c: Changing,
) {
  const { rules } = await readPolicy(c)
  const { editableStatuses, maxEditDays, allowDuplicateProducts } = rules?.documentRules ?? usualDocumentRules
  if (!editableStatuses.includes(status)) throw statusInTheWay()
  const products = pricingSelections.map(({ productId }) => productId)
  const twice = products.findIndex((id, at) => !!id && products.indexOf(id) < at)
  if (twice >= 0 && !allowDuplicateProducts) throw productTwice(lines[twice]!.name)
  if (maxEditDays !== null && quote_version) {
    const [first] = await c.asSystem.list('CrmQuoteVersion', { query: { record_id, version: 1 }, limit: 1 })
    const [stored] = await c.asSystem.list('WorkspaceSchedule', { limit: 1 })
    const schedule = normalizeWorkspaceSchedule(stored, await readTimeZone(c.queries, c.caller.workspace))
    const begun = clockIn(rules?.timezone || schedule.timezone, new Date(first!.created_date)).day
    if ((await readQuoteDay(c.caller.workspace, c)) > addWorkdays(schedule, begun, maxEditDays))
      throw editingOver(maxEditDays)
  }
  // The number of what was voided is never given again.
  return { status: 'DRAFT' as const, valid_until: validUntil, ...(status === 'VOIDED' && { official_number: '' }) }
}
