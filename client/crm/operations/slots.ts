import type { RecordOf } from '#common/core/records.ts'

declare module '#client/ui/frame/Slot.tsx' {
  interface Slots {
    /** On the page of a service account that is there for a panel of the customer's own: what colleagues do with that. */
    PanelSupport: { account: RecordOf<'CrmServiceAccount'>; canEdit: boolean }
  }
}
