import type { Records } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

interface Saying extends Omit<
  Partial<Records['AssistantMessage']>,
  'text' | 'role' | 'context' | 'assistant_session_id'
> {
  account: string
  workspace: string
  text: string
  /** What is said again with the same id was said before. */
  id?: string
}

/** The conversation in which the assistant speaks of its own accord. "/Home?orlek=" and this opens it. */
export const ownSession = ({ workspace, account }: { workspace: string; account: string }) =>
  fixedId('assistant', workspace, account)

/** Says something of its own accord to somebody, where only they read it. Answers the message. */
export async function sayTo(c: Changing, { account, workspace, ...message }: Saying) {
  const own = c.systemIn(workspace, account)
  const id = ownSession({ workspace, account })
  const last_message_at = new Date().toISOString()
  const [session] = await own.list('AssistantSession', { query: { id } })
  if (session) await own.update('AssistantSession', id, { last_message_at })
  else await own.create('AssistantSession', { id, title: '', last_message_at })
  return own.create('AssistantMessage', { ...message, assistant_session_id: id, role: 'assistant' })
}
