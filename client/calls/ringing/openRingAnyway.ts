import { createDialog } from '#client/ui/kit/createDialog.ts'

export interface Insisting {
  callId: string
  email: string
  name: string
}

/** Asks why a call can not wait until somebody has ended their focus time, and rings at them. */
export const openRingAnyway = createDialog<Insisting>(() => import('#client/calls/ringing/RingAnywayDialog.tsx'))
