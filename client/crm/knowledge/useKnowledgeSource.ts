import { useAnswer } from '#client/core/data/useAnswer.ts'
import { readKnowledgeSource } from '#client/crm/knowledge/data.ts'

/** What a document says now, as plain text. Without one there is nothing. */
export const useKnowledgeSource = (doc_id: string) =>
  useAnswer(
    async () => (doc_id ? readKnowledgeSource({ doc_id }) : undefined),
    ({ id }) => id === doc_id,
    doc_id,
  )
