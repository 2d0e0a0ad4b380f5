import { useCallback, useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMailAuthors } from '#client/crm/messaging/mail/useMailAuthors.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'

type Mail = RecordOf<'RetrievedMessage'>

/** So many are looked up together: older ones stand without. */
const MOST = 500

/** Who has written each of these mails, if that is a customer, and to which records it belongs, as far as the person may open them. */
export function useMailCases(mails: readonly Mail[]) {
  const { authorOf } = useMailAuthors()
  const keyOf = useCallback((mail: Mail) => authorOf(mail)?.address.toLowerCase() ?? '', [authorOf])
  const shown = mails.slice(0, MOST)
  const contact_keys = [...new Set(shown.map(keyOf).filter(Boolean))].toSorted()
  const thread_id = [...new Set(shown.map(({ threadId }) => threadId))].toSorted()
  const { records: customers } = useRecords(
    'CrmCustomer',
    contact_keys.length ? { query: { contact_keys }, limit: MOST } : null,
  )
  const { records: connections } = useRecords(
    'CrmEmailConnection',
    thread_id.length ? { query: { thread_id }, limit: MOST } : null,
  )
  const ids = [...new Set(connections.map(({ record_id }) => record_id))].toSorted()
  const { records } = useRecords(
    'CrmRecord',
    ids.length ? { query: { id: ids }, projection: 'row', limit: ids.length } : null,
  )
  return useMemo(() => {
    const recordOf = new Map(records.map(record => [record.id, record]))
    const connectionsOf = groupBy(connections, connection => connection.thread_id)
    const customerOf = new Map(customers.flatMap(({ id, contact_keys = [] }) => contact_keys.map(key => [key, id])))
    return (mail: Mail) => ({
      customer_id: customerOf.get(keyOf(mail)),
      records: (connectionsOf.get(mail.threadId) ?? []).flatMap(({ record_id }) => recordOf.get(record_id) ?? []),
    })
  }, [customers, connections, records, keyOf])
}
