import type { ComponentType } from 'react'
import type { CurrentAccess } from '#client/core/access/useWorkspaceAccess.ts'

interface OfficeTab {
  /** What the address calls it: `/OfficeAutomation?tab=chart`. */
  key: string
  /** In English, Persian and Turkish. */
  title: [english: string, persian: string, turkish: string]
  /** Where it stands in the row: small numbers first. */
  order: number
}

/**
 * A page of the office, with the tab that opens it. Each is the default export of a file `Something.office.ts`, wherever that
 * lies:
 *
 *     export default {
 *       tabs: [{ key: 'teams', title: ['Teams', 'تیم‌ها', 'Ekipler'], order: 80 }],
 *       isShown: access => access.teamsAvailable,
 *       load: () => import('#client/teams/TeamList.tsx'),
 *     } satisfies OfficePage
 */
export interface OfficePage {
  /** With several tabs the page stays the same, and learns which of them is open. */
  tabs: OfficeTab[]
  isShown: (access: CurrentAccess) => boolean
  /** Is loaded when somebody opens it, and stays as it is while other tabs are open. It stands below the title of the office. */
  load: () => Promise<{ default: ComponentType<{ tab: string }> }>
}
