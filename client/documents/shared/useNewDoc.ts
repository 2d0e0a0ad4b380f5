import { useRequest } from '#client/core/requests/useRequest.ts'
import { createDoc } from '#client/documents/docs/data.ts'
import type { RecordOf } from '#common/core/records.ts'

type Place = Pick<RecordOf<'Doc'>, 'scope_type' | 'scope_id'> & { workspace_id?: string }

/** Makes a document for something that is to name it, which `subject` tells apart. */
export function useNewDoc(subject: string) {
  const { send, isSending } = useRequest('DOC', subject)
  return {
    isSending,
    createDoc: async (place: Place, title: string, body_rich = '') => {
      const { doc } = await send(createDoc, { ...place, title, body_rich, is_private: false }, title)
      return doc
    },
  }
}
