import { entities } from '#client/core/data/entities.ts'

/** Without a title, it is called by how it begins. */
export function createSavedReply(title: string, text: string) {
  const body = text.trim()
  return entities.ChatSavedReply.create({ title: title.trim() || body.slice(0, 40).trim(), body })
}

export const deleteSavedReply = (id: string) => entities.ChatSavedReply.delete(id)
