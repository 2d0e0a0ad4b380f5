import { entities } from '#client/core/data/entities.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import type { Draft } from '#common/core/records.ts'

const create = asRequest(
  'SAVED_REPLY',
  (reply: Draft<'ChatSavedReply'>) => entities.ChatSavedReply.create(reply),
  ({ title }) => ({ name: title }),
)

/** Without a title, it is called by how it begins. */
export function createSavedReply(title: string, text: string) {
  const body = text.trim()
  return create({ title: title.trim() || body.slice(0, 40).trim(), body })
}

export const deleteSavedReply = (id: string) => entities.ChatSavedReply.delete(id)
