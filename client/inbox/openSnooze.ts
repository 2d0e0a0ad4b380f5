import { createDialog } from '#client/ui/kit/createDialog.ts'

export interface Snoozing {
  /** Gets the instant at which the notification is to come back. */
  choose: (until: string) => unknown
  /** Puts the focus where it was, if the button that has asked is gone by then. */
  returnFocus?: () => void
}

/** Asks until when a notification can wait. */
export const openSnooze = createDialog<Snoozing>(() => import('#client/inbox/list/SnoozeDialog.tsx'))
