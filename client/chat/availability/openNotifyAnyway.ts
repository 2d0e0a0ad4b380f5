import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface Insisting {
  recipientEmail: string
  name: string
  requireReason: boolean
  /** What the person has written there, the newest first. */
  messages: RecordOf<'ChatMessage'>[]
}

/** Asks which message can not wait until somebody has ended their focus time, and why. */
export const openNotifyAnyway = createDialog<Insisting>(() => import('#client/chat/availability/NotifyAnyway.tsx'))
