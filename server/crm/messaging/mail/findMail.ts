import { groupBy } from '#common/core/groupBy.ts'
import { excerptAround } from '#common/core/markWords.ts'
import { mentions } from '#common/core/words.ts'
import type { Find } from '#server/search/shared/offerSearch.ts'

/** Of all mails with these words, the newest are looked at. */
const ENOUGH = 200

/** The mails of customers. A mailbox holds far more: only what belongs to a record stands beside everything else. */
export const findMail: Find = async (text, { everywhere }) => {
  const mails = await everywhere.list('RetrievedMessage', { text, sort: '-created_date', limit: ENOUGH })
  if (!mails.length) return []
  const query = { thread_id: mails.map(({ threadId }) => threadId) }
  const connections = groupBy(
    await everywhere.list('CrmEmailConnection', { query, limit: ENOUGH }),
    ({ thread_id }) => thread_id,
  )
  const ids = [...connections.values()].flat().map(({ record_id }) => record_id)
  const records = ids.length
    ? await everywhere.list('CrmRecord', { query: { id: ids }, projection: 'row', limit: ids.length })
    : []
  return mails.flatMap(({ id, created_date, workspace_id, threadId, parsed, searchText }) => {
    const known = connections.get(threadId)?.map(({ record_id }) => record_id)
    const record = records.find(each => known?.includes(each.id))
    if (!record) return []
    const title = parsed.subject
    return {
      kind: 'crm_record',
      entity: 'RetrievedMessage',
      entity_id: id,
      workspace_id,
      title,
      created_date,
      record_id: record.id,
      scope: record.title,
      snippet: mentions([title], text) ? undefined : excerptAround(searchText || parsed.text, text),
    } as const
  })
}
