import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/crm/foundation/offline/functions.ts'
import { OFFLINE_PACK_FORMAT, type OfflineRecordItem } from '#common/crm/foundation/offline/offlinePack.ts'
import { notFound, stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { noteThere, packExpired } from '#server/crm/foundation/offline/errors.ts'
import { addRecordNote } from '#server/crm/records/shared/addRecordNote.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'
import { checkExport } from '#server/crm/records/shared/checkFields.ts'
import { nameCustomers } from '#server/crm/records/shared/nameCustomers.ts'
import { saveRecord } from '#server/crm/records/shared/saveRecord.ts'

/** Devices take no pack that lasts for more than four hours by their own clock, and many clocks are some minutes slow. */
const LIFETIME_MS = (4 * 60 - 10) * 60_000

type CrmRecord = RecordOf<'CrmRecord'>

/** What a file takes along. */
const packed = ['title', 'customer_id', 'name']

const revisionOf = ({ updated_date }: CrmRecord) => Date.parse(updated_date)

async function describe(records: CrmRecord[], c: Reading) {
  const names = await nameCustomers(records, c)
  const items = records.map(async (record): Promise<OfflineRecordItem> => {
    const { id, kind, title, customer_id, archived_at } = record
    const customerName = names.get(customer_id) ?? ''
    const canEdit = !archived_at && (await c.holds('CrmRecord', id, 'EDIT'))
    return { id, revision: revisionOf(record), kind, title, customerName, canEdit }
  })
  return Promise.all(items)
}

const listRecords = async (ids: string[], c: Reading) => {
  const records = await c.list('CrmRecord', { query: { id: ids } })
  return records.toSorted((one, other) => ids.indexOf(one.id) - ids.indexOf(other.id))
}

export async function prepareOfflinePack({ record_ids }: InputOf<typeof functions.prepareOfflinePack>, c: Changing) {
  checkExport(c, packed)
  const records = await listRecords(record_ids, c)
  if (!records.length) throw notFound()
  const now = Date.now()
  for (const { id, expires_at } of await c.list('CrmOfflinePack'))
    if (Date.parse(expires_at) < now) await c.asSystem.remove('CrmOfflinePack', id)
  return c.asSystem.create('CrmOfflinePack', {
    record_ids: records.map(({ id }) => id),
    expires_at: new Date(now + LIFETIME_MS).toISOString(),
  })
}

export async function getOfflinePack({ pack_id }: InputOf<typeof functions.getOfflinePack>, c: Reading) {
  const { id, record_ids, expires_at } = await c.get('CrmOfflinePack', pack_id)
  checkExport(c, packed)
  const items = await describe(await listRecords(record_ids, c), c)
  return { format: OFFLINE_PACK_FORMAT, packId: id, expiresAt: Date.parse(expires_at), items } as const
}

/** A file can be opened again after its changes were sent: what is there already is not done twice. */
export async function syncOfflineEdit(
  { pack_id, record_id, revision, operation, body }: InputOf<typeof functions.syncOfflineEdit>,
  c: Changing,
) {
  const pack = await c.get('CrmOfflinePack', pack_id)
  if (!pack.record_ids.includes(record_id)) throw notFound()
  if (Date.parse(pack.expires_at) < Date.now()) throw packExpired()

  const checkSame = (record: CrmRecord) => {
    if (revisionOf(record) !== revision) throw stale()
    return {}
  }
  let record = await c.get('CrmRecord', record_id)
  if (operation === 'NOTE') {
    await changeRecord(record_id, checkSame, c) // the same from another window waits for this one
    const own = { record_id, created_by: c.caller.email }
    const notes = await c.list('CrmNote', { query: own, sort: '-created_date', limit: 100 })
    if (notes.some(note => note.body === body && note.created_date > pack.created_date)) throw noteThere()
    await addRecordNote({ record_id, body }, c)
  } else if (record.title !== body) {
    checkSame(record)
    record = await saveRecord({ record_id, revision: record.record_revision, title: body }, c)
  }
  const [item] = await describe([record], c)
  return item!
}
