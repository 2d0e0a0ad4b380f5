import type { NamedLocation } from '#client/email/shared/emailPage.tsx'
import { isSafeIdentifier } from '#client/ui/text/inAppLinks.ts'

/** What people can do with chosen mails on the mail server, for all who share the mailbox. */
export const SERVER_MESSAGE_ACTIONS = [
  'SERVER:READ',
  'SERVER:UNREAD',
  'SERVER:ARCHIVE',
  'SERVER:TRASH',
  'SERVER:SPAM',
  'SERVER:INBOX',
  'SERVER:MOVE',
] as const
export type ServerMessageAction = (typeof SERVER_MESSAGE_ACTIONS)[number]

/** Names the copies that were chosen, as they were when somebody chose them. */
export interface ServerActionRequest {
  action: ServerMessageAction
  items: readonly { sourceId: string; location: NamedLocation }[]
}

const MOST = 50

interface Chosen {
  id: string
  connectionId: string
  location?: NamedLocation | null
}

const isRevision = (value: unknown) => Number.isSafeInteger(value) && (value as number) > 0

/** Null if this can not be asked: for too many mails, or for those of several mailboxes. */
export function buildServerActionRequest(
  action: ServerMessageAction,
  chosen: readonly Chosen[],
  connectionId: string,
): ServerActionRequest | null {
  if (!SERVER_MESSAGE_ACTIONS.includes(action) || !isSafeIdentifier(connectionId)) return null
  if (!chosen.length || chosen.length > MOST) return null
  const items = new Map<string, ServerActionRequest['items'][number]>()
  for (const { id, connectionId: mailbox, location } of chosen) {
    const copy: NamedLocation = location ?? { kind: 'ORIGINAL', id, observationRevision: null }
    const isOriginal = copy.kind === 'ORIGINAL'
    const isKnown = isRevision(copy.observationRevision) || (isOriginal && copy.observationRevision === null)
    if (!isSafeIdentifier(id) || mailbox !== connectionId || !isSafeIdentifier(copy.id)) return null
    if ((isOriginal && copy.id !== id) || !isKnown) return null
    const { kind, observationRevision } = copy
    items.set(`${kind} ${copy.id}`, { sourceId: id, location: { kind, id: copy.id, observationRevision } })
  }
  return { action, items: [...items.values()] }
}
