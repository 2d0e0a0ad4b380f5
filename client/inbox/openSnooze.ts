import { createDialog } from '#client/ui/kit/createDialog.ts'

export interface Snoozing {
  /** Gets the instant at which the notification is to come back. */
  choose: (until: string) => unknown
}

/** Asks until when a notification can wait. */
export const openSnooze = createDialog<Snoozing>(() => import('#client/inbox/list/SnoozeDialog.tsx'))
