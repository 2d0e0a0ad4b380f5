import type { RecordOf } from '#common/core/records.ts'
import type { LibraryFacts, LibraryKind } from '#common/documents/functions.ts'
import type { DocumentPriority, DocumentStatus } from '#common/documents/records.ts'

/** What people say of an item, beside its name. */
export interface DocumentDetails {
  /** Limited HTML. */
  description: string
  status: DocumentStatus
  priority: DocumentPriority
  tags: string[]
  /** Days, or empty. */
  startDate: string
  dueDate: string
  /** By the ids of the library's fields. */
  values: Record<string, unknown>
}

/** A library, a folder or a file, as screens show it to one person. */
export interface DocumentNode {
  id: string
  kind: 'LIBRARY' | 'FOLDER' | 'FILE'
  /** The kind of its record. */
  resourceType: LibraryKind
  name: string
  mimeType?: string
  size?: number
  /** Where a file lies. Empty for libraries and folders. */
  provider: string
  /** False: its source can not give it out, so nobody opens it. */
  available: boolean
  originalUrl?: string
  libraryId: string
  parentId?: string
  location?: LibraryFacts['location']
  picture?: string
  /** A public link opens it to outsiders. */
  isLinked: boolean
  trashedAt?: string
  /** What whoever has put it there is called. */
  trashedBy?: string
  favorite: boolean
  rank: number
  descriptionText: string
  details: DocumentDetails
  createdBy: string
  createdAt: string
  updatedAt: string
  downloadAllowed: boolean
  ownDownloadAllowed?: boolean
  inheritAccess: boolean
  is_private: boolean
  revision: string
}

const kinds = { DocumentLibrary: 'LIBRARY', DocumentFolder: 'FOLDER', DocumentEntry: 'FILE' } as const

export type LibraryRecord = RecordOf<'DocumentLibrary'> | RecordOf<'DocumentFolder'> | RecordOf<'DocumentEntry'>

/** Until its facts are known, nothing more is offered of an item than to open it. */
export function toDocumentNode(
  resourceType: LibraryKind,
  record: LibraryRecord,
  { rank = 1, downloadAllowed = false, location, picture, isLinked = false }: Partial<LibraryFacts> = {},
  favorite = false,
): DocumentNode {
  const file = 'provider' in record ? record : undefined
  const inside = 'parent_id' in record ? record : undefined
  return {
    id: record.id,
    kind: kinds[resourceType],
    resourceType,
    name: record.name,
    mimeType: file?.mime_type ?? undefined,
    size: file?.size ?? undefined,
    provider: file?.provider ?? '',
    available: file?.available !== false,
    originalUrl: file?.original_url ?? undefined,
    libraryId: inside?.library_id ?? record.id,
    parentId: inside?.parent_id,
    location,
    picture,
    isLinked,
    favorite,
    rank,
    descriptionText: record.description_text ?? '',
    details: {
      description: record.description ?? '',
      status: record.status ?? 'none',
      priority: record.priority ?? 'none',
      tags: record.tags ?? [],
      startDate: record.start_date ?? '',
      dueDate: record.due_date ?? '',
      values: record.field_values ?? {},
    },
    createdBy: record.created_by,
    createdAt: record.created_date,
    updatedAt: record.updated_date,
    downloadAllowed,
    ownDownloadAllowed: record.download_allowed ?? undefined,
    inheritAccess: inside?.inherit_access !== false,
    is_private: !!record.is_private,
    revision: record.record_revision,
  }
}
