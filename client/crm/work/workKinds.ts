import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import { RiridaHeadset } from '#client/ui/icons/RiridaHeadset.ts'
import { RiridaReceipt } from '#client/ui/icons/RiridaReceipt.ts'
import { RiridaSprout } from '#client/ui/icons/RiridaSprout.ts'

/** Where each kind of record is read, and how it is drawn. */
export const workKinds = {
  LEAD: { section: 'leads', icon: RiridaSprout },
  DEAL: { section: 'deals', icon: RiridaHandshake },
  TICKET: { section: 'tickets', icon: RiridaHeadset },
  QUOTE: { section: 'quotes', icon: RiridaReceipt },
} as const
