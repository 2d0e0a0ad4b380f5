import type { SearchOf } from '#common/core/search.ts'
import type { Changing } from '#server/core/feature.ts'

type Inside = Pick<Changing, 'list' | 'update' | 'remove'>

/** Deletes for good what stands in files that were made, and says why. */
export async function endReportFiles(
  status: 'EXPIRED' | 'REVOKED',
  query: SearchOf<'CrmReportFile'>['query'],
  inside: Inside,
) {
  const files = await inside.list('CrmReportFile', { query: { status: 'SUCCESS', ...query }, limit: 50_000 })
  for (const { id } of files) {
    for (const content of await inside.list('CrmReportContent', { query: { file_id: id }, projection: 'row' }))
      await inside.remove('CrmReportContent', content.id)
    await inside.update('CrmReportFile', id, { status })
  }
}
