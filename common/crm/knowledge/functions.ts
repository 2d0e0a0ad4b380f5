import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'
import type { ReleaseHours } from '#common/crm/knowledge/knowledgeStatus.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'

/** The plain text of a document, as everybody outside would read it. */
export interface KnowledgeSource {
  title: string
  text: string
  /** The document says more than that. It is too long to be published. */
  isTruncated: boolean
  /** What is based on this text names it, and is refused if the document has changed since. */
  doc_revision: number
  /** Most colleagues do not read the document itself. */
  isPrivate: boolean
  /** The caller may register it as guidance. */
  canEdit: boolean
}

export const readKnowledgeSource = read<(input: { doc_id: string }) => KnowledgeSource>({ isDirect: true })

type Reviewed = Pick<
  RecordOf<'CrmKnowledge'>,
  'doc_id' | 'doc_revision' | 'language' | 'topics' | 'queue_ids' | 'unit_ids' | 'expires_at'
>

/** Registers a document as guidance, or reviews it again: then `revision` is that of the guidance. */
export const saveKnowledge = change<(input: Reviewed & { revision?: string }) => RecordOf<'CrmKnowledge'>>()

/** Nobody is shown it any more, and what was published of it is revoked. */
export const retireKnowledge =
  change<(input: { knowledge_id: string; revision?: string }) => RecordOf<'CrmKnowledge'>>()

/** Connects the document with a ticket, as any other work. */
export const connectKnowledge =
  change<(input: { record_id: string; knowledge_id: string; doc_revision: number }) => { connected: boolean }>()

export interface Publishing {
  knowledge_id: string
  doc_revision: number
  hours: ReleaseHours
  /** Only for this account, which has joined for a customer. */
  principal_id?: string
}

/** Lets everybody read the text for so many hours, or one customer, in the place of what they could read of the document before. */
export const publishKnowledge = change<(input: Publishing) => RecordOf<'CrmKnowledgeRelease'>>()
export const revokeKnowledge =
  change<(input: { release_id: string; revision?: string }) => RecordOf<'CrmKnowledgeRelease'>>()

export interface PublicArticle {
  id: string
  title: string
}

/** What a workspace has published, the newest first. One that has published nothing is answered as one that is not there. */
export const listPublicKnowledge = read<
  (input: { workspace_id: string; text?: string; after?: string | null; limit?: number }) => Page<PublicArticle> & {
    /** What the workspace is called, if there is anything to read. */
    name: string
  }
>({ isDirect: true })

export const readPublicKnowledge = read<
  (input: { workspace_id: string; article_id: string }) => PublicArticle & { body: string }
>({ isDirect: true })

/** What a customer reads on their page: what is for them alone, and then what is public. */
export const listPortalKnowledge = read<
  (input: PortalPlace & { text?: string; after?: string | null; limit?: number }) => Page<PublicArticle>
>({ isDirect: true })

export const readPortalKnowledge = read<
  (input: PortalPlace & { article_id: string }) => PublicArticle & { body: string }
>({
  isDirect: true,
})
