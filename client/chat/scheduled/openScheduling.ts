import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { Conversation } from '#common/chat/functions.ts'

export interface Scheduling {
  channel: Conversation
  bodyRich: string
  /** Files can stand for themselves. */
  hasFiles: boolean
  /** When it would be sent until now. */
  sendAt?: string
  /** Hears the same `requestId` each time: whoever tries again still means one message. */
  save: (wish: { requestId: string; sendAt: string; bodyRich: string }) => Promise<unknown>
}

/** Asks when a message is to be sent. */
export const openScheduling = createDialog<Scheduling>(() => import('#client/chat/scheduled/ScheduleDialog.tsx'))
