import { createDialog } from '#client/ui/kit/createDialog.ts'

interface Opening {
  /** Shows what was held back in this session. */
  review?: string
}

/** Asks how long it is to be quiet, and what still comes through. */
export const openFocus = createDialog<Opening>(() => import('#client/focus/FocusDialog.tsx'))
