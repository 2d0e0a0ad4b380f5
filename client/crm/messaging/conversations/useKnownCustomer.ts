import { useAnswer } from '#client/core/data/useAnswer.ts'
import { findWriter } from '#client/crm/messaging/conversations/data.ts'

/** Who writes in a conversation, or an empty text. Of several with the same number, somebody chooses. */
export function useKnownCustomer(conversation_id: string) {
  const { answer } = useAnswer(
    () => findWriter({ conversation_id, __fresh: true }),
    ({ entity, id }) => id === conversation_id || entity === 'CrmCustomer',
    conversation_id,
  )
  return answer ?? ''
}
