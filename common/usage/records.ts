import type { SelectedContacts } from '#common/usage/serviceContacts.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** Whom the owner has chosen to hear of the service. A workspace has one of these, or none yet. */
    ServiceContacts: { selected: SelectedContacts }
  }
}
