import type { PastChange } from '#common/core/history.ts'
import type { Kind, RecordOf } from '#common/core/records.ts'
import type { DocumentNode } from '#common/documents/documentNode.ts'
import type { LibraryEvent } from '#common/documents/libraryEvents.ts'

export interface DocumentActivityEntry {
  id: string
  actor_email: string
  created_date: string
  kind: 'CREATED' | 'UPLOADED' | 'UPDATED' | 'MOVED' | 'FIELDS_UPDATED' | 'COMMENT' | LibraryEvent
  /** Of a comment. */
  content?: string
  changed_fields: string[]
}

const access = ['is_private', 'inherit_access', 'download_allowed']

function kindOf(fields: readonly string[]): DocumentActivityEntry['kind'] {
  if (fields.includes('parent_id')) return 'MOVED'
  if (fields.includes('field_revision')) return 'FIELDS_UPDATED'
  return fields.some(field => access.includes(field)) ? 'ACCESS_CHANGED' : 'UPDATED'
}

/** What has become of an item, and what people have said of it: the newest first. */
export function listActivity(
  { id, kind, provider, createdBy, createdAt }: DocumentNode,
  changes: readonly PastChange<Kind>[],
  comments: readonly RecordOf<'DocumentComment'>[],
  /** Older changes are not loaded yet. */
  hasMore: boolean,
): DocumentActivityEntry[] {
  const entries = [
    ...changes.flatMap(({ id, created_by, created_date, changed, cause }): DocumentActivityEntry | [] => {
      if (cause?.isQuiet) return []
      const fields = Object.keys(changed)
      return { id, actor_email: created_by, created_date, kind: kindOf(fields), changed_fields: fields }
    }),
    ...comments.map(({ id, created_by, created_date, text, event }): DocumentActivityEntry => {
      return { id, actor_email: created_by, created_date, kind: event ?? 'COMMENT', content: text, changed_fields: [] }
    }),
  ]
  const isUpload = kind === 'FILE' && provider === 'upload'
  if (!hasMore)
    entries.push({
      id,
      actor_email: createdBy,
      created_date: createdAt,
      kind: isUpload ? 'UPLOADED' : 'CREATED',
      changed_fields: [],
    })
  return entries.toSorted((one, other) => other.created_date.localeCompare(one.created_date))
}
