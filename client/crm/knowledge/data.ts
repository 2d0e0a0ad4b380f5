/*
 * Gives the knowledge screens their server functions and the openers of their lazily loaded
 * dialogs. `callable` wraps the functions; retiring and revoking pass through `asRequest` as well,
 * which ties each to a request kind and a subject.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/crm/knowledge/functions.ts'
import { recordResources as linked } from '#common/crm/links/functions.ts'

const calls = callable(functions)
export const { connectKnowledge, publishKnowledge, readKnowledgeSource, saveKnowledge } = calls
export const { recordResources } = callable({ recordResources: linked })

export const retireKnowledge = asRequest('KNOWLEDGE_SAVE', calls.retireKnowledge, ({ knowledge_id }) => ({
  subject: knowledge_id,
}))
/**
 * The subject is the release here, whereas retiring names the knowledge entry.
 */
export const revokeKnowledge = asRequest('KNOWLEDGE_REVOKE', calls.revokeKnowledge, ({ release_id }) => ({
  subject: release_id,
}))

/** Registers a document as guidance, or reviews it again. */
export const openKnowledgeEditor = createCrmDialog<{ guidance?: RecordOf<'CrmKnowledge'> }>(
  () => import('#client/crm/knowledge/KnowledgeEditor.tsx'),
)
/**
 * Linking needs both sides from the start, unlike the editor, which also opens without any
 * guidance.
 */
export const openKnowledgeLink = createCrmDialog<{
  guidance: RecordOf<'CrmKnowledge'>
  record: RecordOf<'CrmRecord'>
}>(() => import('#client/crm/knowledge/KnowledgeLinkDialog.tsx'))
