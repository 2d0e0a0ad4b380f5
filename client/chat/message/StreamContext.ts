import { createContext, use, useSyncExternalStore } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import type { MessagePage } from '#common/chat/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

type Message = RecordOf<'ChatMessage'>

/** The conversation or thread in which a message is shown. */
export interface Stream {
  /** The place in which people write there: see `MessageComposer`. */
  scope: string
  view: {
    subscribe: (listener: () => void) => () => void
    getSnapshot: () => {
      /** Those that are shown, oldest first. */
      messages: readonly Message[]
      hasOlder: boolean
      hasNewer: boolean
      find: (id: string) => Message | undefined
      closed: MessagePage['closed']
    }
    loadOlder: () => unknown
    loadNewer: () => unknown
    /** Leads to a message. */
    open: (id: string) => unknown
  }
  /** See `useMayWrite`. */
  mayChange: boolean
  mayWrite: boolean
  /** Goes to another page. It stays the same, so that no message is drawn again when the page changes. */
  go: (address: string) => void
}

export const StreamContext = createContext<Stream | null>(null)

export function useStream() {
  const stream = use(StreamContext)
  if (!stream) throw new Error('Messages stand in a MessageStream')
  return stream
}

/** A message of this stream, shown or not, as it is now. */
export function useStreamMessage({ view }: Pick<Stream, 'view'>, id: string | null | undefined) {
  const found = useSyncExternalStore(view.subscribe, () => (id ? view.getSnapshot().find(id) : undefined))
  const { record, isLoading } = useRecord('ChatMessage', found ? null : id)
  const message = found ?? record
  return { message: message?.deleted_at ? undefined : message, isLoading }
}
