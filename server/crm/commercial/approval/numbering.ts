import type { RecordOf } from '#common/core/records.ts'
import type { QuoteNumbering } from '#common/crm/commercial/approval/functions.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { noSeries, seriesToChoose } from '#server/crm/commercial/approval/errors.ts'
import { findSeriesHolders } from '#server/office/shared/findSeriesHolders.ts'
import { issueNumber } from '#server/office/shared/issueNumber.ts'
import { capabilitiesOf, findOrganization } from '#server/office/shared/organization.ts'
import { readAvailability } from '#server/office/shared/readAvailability.ts'

type Quotation = RecordOf<'CrmRecord'>

/** Accepted ones stay, and what has neither a number nor a customer who knows it is archived. */
export const canBeVoided = ({ status, official_number }: Quotation) =>
  status !== 'ACCEPTED' && status !== 'VOIDED' && (status !== 'DRAFT' || !!official_number)

export async function readNumbering(record: Quotation, canEdit: boolean, c: Reading): Promise<QuoteNumbering> {
  const number = record.official_number || undefined
  const canVoid = canEdit && canBeVoided(record)
  if (number || !canEdit || record.status !== 'DRAFT')
    return { number, canReserve: false, canVoid, canAddSeries: false, required: false, series: [], holders: [] }
  const { setupReady, series } = await readAvailability(c, 'CrmRecord')
  return {
    canReserve: series.length > 0 && !!record.quote_version,
    canVoid,
    canAddSeries: !setupReady && capabilitiesOf(c, await findOrganization(c)).numbering,
    required: setupReady,
    series: series.map(({ id, name, prefix }) => ({ id, name, prefix })),
    holders: setupReady && !series.length ? await findSeriesHolders('CrmRecord', c) : [],
  }
}

/** The number that a quotation has, or the next one of a series. Nothing where it needs none. */
export async function giveNumber(record: Quotation, series_id: string | undefined, c: Changing) {
  if (record.official_number) return record.official_number
  const { setupReady, series } = await readAvailability(c, 'CrmRecord')
  if (!setupReady) return
  const chosen = series_id ?? (series.length === 1 ? series[0]!.id : undefined)
  if (!chosen) throw series.length ? seriesToChoose() : noSeries()
  const { number } = await issueNumber(c, chosen, { entity: 'CrmRecord', record_id: record.id })
  return number
}
