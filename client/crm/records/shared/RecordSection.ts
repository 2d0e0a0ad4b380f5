import type { ComponentType } from 'react'
import type { RecordOf } from '#common/core/records.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

export interface RecordSectionProps {
  record: RecordOf<'CrmRecord'>
  /** The person may change it: they are of its people, and it is not archived. */
  canEdit: boolean
}

/**
 * A section of the page of a lead, deal, ticket or quotation, below its facts. It is the default export of a file `….record.ts`,
 * wherever that lies in the client:
 *
 *     // client/crm/links/connectedWork.record.ts
 *     export default {
 *       key: 'connected-work',
 *       order: 20,
 *       kinds: ['DEAL', 'TICKET'],
 *       load: () => import('#client/crm/links/ConnectedWork.tsx'),
 *     } satisfies RecordSection
 *
 * Its code comes, and it reads, when somebody scrolls near it. It draws itself as a `RecordBlock`, in one line while it is empty.
 */
export interface RecordSection {
  key: string
  /** Its place among the others. */
  order: number
  /** Without these it stands on the page of every kind. */
  kinds?: readonly CrmRecordKind[]
  /** False where the record itself says that it has none of it: then nothing is loaded. */
  isThere?: (record: RecordOf<'CrmRecord'>) => boolean
  /** It holds what customers have written, and comes at once if the address names a conversation. */
  hasConversations?: true
  load: () => Promise<{ default: ComponentType<RecordSectionProps> }>
}
