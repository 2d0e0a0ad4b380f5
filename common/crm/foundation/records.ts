import type { DailyPreset } from '#common/crm/foundation/dailyView.ts'
import type { CrmDisplayConventions as Conventions } from '#common/crm/foundation/display.ts'
import type { CrmSectionKey } from '#common/crm/foundation/sections.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** How one person sees dates and amounts in the CRM of a workspace, once they have chosen. */
    CrmDisplayConventions: Conventions
    /** How one person has arranged its sections. */
    CrmDailyPreferences: { preset: DailyPreset; favorites: CrmSectionKey[] }
  }
}
