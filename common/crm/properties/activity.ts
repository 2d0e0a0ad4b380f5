import type { CrmField } from '#common/crm/records/fields.ts'

declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    /** Somebody has filled in a field that the workspace has defined itself. */
    PROPERTY_CHANGED: { field: CrmField; from: unknown; to: unknown }
  }
}
