import { useMemo } from 'react'
import { entities } from '#client/core/data/entities.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { linkDocToTask } from '#client/documents/docs/data.ts'
import type { RecordOf } from '#common/core/records.ts'

/** The documents that are linked to a task, as far as the person sees them. */
export function useDocsOfTask({ id, task_number = 0, workspace_id }: RecordOf<'Task'>) {
  const workspaceId = workspace_id ?? undefined
  const links = useRecords('DocTaskLink', { query: { task_id: id }, limit: 100 }, { workspaceId })
  const ids = useMemo(() => [...new Set(links.records.map(({ doc_id }) => doc_id))].toSorted(), [links.records])
  const search = { query: { id: ids }, sort: 'title', projection: 'doc_list', limit: 100 } as const
  const { records: docs, error, reload } = useRecords('Doc', ids.length ? search : null, { workspaceId })
  return {
    docs,
    error: links.error ?? error,
    reload: () => {
      links.reload()
      reload()
    },
    link: (doc_id: string) => linkDocToTask({ doc_id, task_number, task_id: id }),
    unlink: (doc: string) =>
      Promise.all(links.records.flatMap(link => (link.doc_id === doc ? entities.DocTaskLink.delete(link.id) : []))),
  }
}
