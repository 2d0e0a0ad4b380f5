import type { InputOf } from '#common/core/functions.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/crm/commercial/approval/functions.ts'
import type { QuoteOutcome } from '#common/crm/commercial/approval/records.ts'
import type { RecordStatus } from '#common/crm/records/recordLabels.ts'
import type { Changing, Followed } from '#server/core/feature.ts'
import { newerVersion, notReady, statusInTheWay } from '#server/crm/commercial/approval/errors.ts'
import { canBeVoided, giveNumber } from '#server/crm/commercial/approval/numbering.ts'
import { examineQuotation } from '#server/crm/commercial/approval/readReadiness.ts'
import { checkNotOvertaken } from '#server/crm/commercial/shared/checkNotOvertaken.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'

type Quotation = RecordOf<'CrmRecord'>
type Input<Name extends keyof typeof functions> = InputOf<(typeof functions)[Name]>

/** Changes a quotation whose current version somebody has seen. Nobody else changes it meanwhile. */
const changeQuotation = (
  { record_id, version }: { record_id: string; version: number },
  change: (record: Quotation) => Patch<'CrmRecord'> | Promise<Patch<'CrmRecord'>>,
  c: Changing,
) =>
  changeRecord(
    record_id,
    record => {
      if (record.kind !== 'QUOTE' || !record.quote_version) throw notReady('NO_VERSION')
      if (version !== record.quote_version) throw newerVersion(record.quote_version)
      return change(record)
    },
    c,
  )

export const reserveNumber = ({ series_id, ...about }: Input<'reserveNumber'>, c: Changing) =>
  changeQuotation(
    about,
    async record => {
      if (record.status !== 'DRAFT') throw notReady('NOT_DRAFT')
      return { official_number: await giveNumber(record, series_id, c) }
    },
    c,
  )

export const issueQuotation = ({ series_id, ...about }: Input<'issueQuotation'>, c: Changing) =>
  changeQuotation(
    about,
    async record => {
      const { reasonCode, changedItems, offered } = await examineQuotation(record, c)
      if (reasonCode) throw notReady(reasonCode, changedItems)
      await checkNotOvertaken(record, c)
      await changeVersion(record, { issued_at: new Date().toISOString() }, c)
      return {
        status: 'ISSUED',
        official_number: await giveNumber(record, series_id, c),
        valid_until: offered!.snapshot.validUntil,
      }
    },
    c,
  )

/** Whatever a customer knows of it stays readable: with its number, which nobody gets again. */
export const voidNumber = ({ reason, ...about }: Input<'voidNumber'>, c: Changing) =>
  changeQuotation(
    about,
    async record => {
      if (!canBeVoided(record)) throw statusInTheWay()
      await noteOutcome(record, { status: 'VOIDED', evidence: reason }, c)
      return { status: 'VOIDED' }
    },
    c,
  )

const answered: readonly RecordStatus[] = ['ISSUED', 'EXPIRED', 'DECLINED']

export const noteQuoteAnswer = ({ status, evidence, ...about }: Input<'noteQuoteAnswer'>, c: Changing) =>
  changeQuotation(
    about,
    async record => {
      if (!answered.includes(record.status) || record.status === status) throw statusInTheWay()
      if (status === 'ACCEPTED') await checkNotOvertaken(record, c)
      await noteOutcome(record, { status, evidence }, c)
      return { status }
    },
    c,
  )

const noteOutcome = (record: Quotation, outcome: Pick<QuoteOutcome, 'status' | 'evidence'>, c: Changing) =>
  changeVersion(record, { outcome: { ...outcome, email: c.caller.email, noted_at: new Date().toISOString() } }, c)

async function changeVersion({ id: record_id, quote_version }: Quotation, to: Patch<'CrmQuoteVersion'>, c: Changing) {
  const [current] = await c.asSystem.list('CrmQuoteVersion', { query: { record_id, version: quote_version }, limit: 1 })
  await c.asSystem.update('CrmQuoteVersion', current!.id, to)
}

/** The number of a quotation stands on the version that bears it, and stays there whatever becomes of later ones. */
export async function keepNumbers(changes: Followed<'CrmRecord'>[], c: Changing) {
  for (const { id: record_id, changed, workspaceId } of changes) {
    if (!(changed.official_number ?? changed.quote_version ?? changed.status)) continue
    const asSystem = c.systemIn(workspaceId)
    const [record] = await asSystem.list('CrmRecord', { query: { id: record_id } })
    if (!record?.official_number) continue
    const [current] = await asSystem.list('CrmQuoteVersion', { query: { record_id, version: record.quote_version } })
    if (!current) continue
    const number = record.official_number
    const state = record.status === 'DRAFT' ? 'REGISTERED' : record.status === 'VOIDED' ? 'VOID' : 'ISSUED'
    const before = current.registration
    if (before?.number === number && before.state === state) continue
    // The register knows since when, also of one that is older than itself.
    const [entry] = await asSystem.list('OfficialRegistration', { query: { record_id, number }, limit: 1 })
    const issuedAt = entry?.issued_at ?? new Date().toISOString()
    await asSystem.update('CrmQuoteVersion', current.id, { registration: { number, state, issuedAt } })
  }
}
