import type { SearchOf } from '#common/core/search.ts'
import type { Changing } from '#server/core/feature.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'

/** Under this its recipient was told of a file. */
export const newsOfFile = ({ id }: { id: string }) => `CrmReportFile ${id}`

/** Deletes for good what stands in files that were made, and says why. Whoever may not open one any more need not look for it. */
export async function endReportFiles(
  status: 'EXPIRED' | 'REVOKED',
  query: SearchOf<'CrmReportFile'>['query'],
  c: Pick<Changing, 'asSystem' | 'queries' | 'start'>,
) {
  const inside = c.asSystem
  const files = await inside.list('CrmReportFile', { query: { status: 'SUCCESS', ...query }, limit: 50_000 })
  for (const { id } of files) {
    for (const content of await inside.list('CrmReportContent', { query: { file_id: id }, projection: 'row' }))
      await inside.remove('CrmReportContent', content.id)
    await inside.update('CrmReportFile', id, { status })
  }
  if (status === 'REVOKED') await settleForAll(c, files.map(newsOfFile))
}
