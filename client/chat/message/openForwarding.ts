import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface Forwarding {
  /** In their order. */
  messages: readonly RecordOf<'ChatMessage'>[]
  /** The part of the only one that is meant. */
  selectedText?: string
  onDone?: () => void
}

/** Asks to whom messages are to be passed on. */
export const openForwarding = createDialog<Forwarding>(() => import('#client/chat/dialogs/ForwardDialog.tsx'))
