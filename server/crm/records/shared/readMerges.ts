import type { RecordOf } from '#common/core/records.ts'

type CrmRecord = RecordOf<'CrmRecord'>

/**
 * Nobody looks into a merged ticket any more: what is put to it goes on in another one, and that may be merged by now, too. Answers all of them, from
 * the one that was asked for, whose customer has written, to the one where it goes on. `read` sees to the rights.
 */
export async function readMerges(
  id: string,
  read: (id: string) => Promise<CrmRecord>,
): Promise<[CrmRecord, ...CrmRecord[]]> {
  const record = await read(id)
  return record.merged_into ? [record, ...(await readMerges(record.merged_into, read))] : [record]
}
