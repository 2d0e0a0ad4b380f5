import { listChatOutbox } from '#client/core/chat/outbox.ts'
import { draftKey, listDrafts } from '#client/core/device/drafts.ts'
import { listUploading } from '#client/core/files/attachmentStore.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'

const AT_ONCE_MS = 3000

const messages = [
  { sort: 'message', kind: 'chat' },
  { sort: 'comment', kind: 'comment' },
] as const
const texts = [
  { sort: 'document', kind: 'doc' },
  { sort: 'board', kind: 'board' },
  { sort: 'email', kind: 'email' },
] as const

export interface Unsent {
  sort: (typeof messages | typeof texts)[number]['sort'] | 'file'
  /** What it is called, or how it begins. */
  title: string
}

function titleIn(text: string) {
  try {
    const { title, content } = JSON.parse(text) as { title?: string; content?: { subject?: string } }
    return title || content?.subject || ''
  } catch {
    return ''
  }
}

/** What the person has sent or saved, and the server does not have yet. What is half typed does not count. */
export function listUnsent(): Unsent[] {
  const sent = messages.flatMap(({ sort, kind }) => {
    const own = deviceStorage.keys().filter(key => key.startsWith(`${draftKey(kind)}:`) && key.includes(':outgoing:'))
    return [...new Set(own.map(key => key.split(':outgoing:')[0]!))]
      .flatMap(scope => listChatOutbox(scope))
      .map(({ send, fileNames }) => ({ sort, title: send.bodyRich || fileNames.join(', ') }))
  })
  const saved = texts.flatMap(({ sort, kind }) => listDrafts(kind).map(({ text }) => ({ sort, title: titleIn(text) })))
  // A message without words is called by its files.
  const files = listUploading().flatMap(({ file_name: title = '' }) =>
    sent.some(message => message.title.includes(title)) ? [] : { sort: 'file' as const, title },
  )
  return [...sent, ...saved, ...files]
}

/** Has everything tried again that waits for the connection, and answers what is still left after a moment. */
export async function sendUnsent() {
  if (!listUnsent().length) return []
  if (navigator.onLine) {
    window.dispatchEvent(new Event('online'))
    for (const end = Date.now() + AT_ONCE_MS; Date.now() < end && listUnsent().length;)
      await new Promise(resolve => setTimeout(resolve, 100))
  }
  return listUnsent()
}
