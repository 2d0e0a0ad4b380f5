import type { ComponentType } from 'react'
import type { CurrentAccess } from '#client/core/access/useWorkspaceAccess.ts'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import type { OperatorRight } from '#common/access/operators.ts'

/**
 * A section of the console for those who run the platform. Each is the default export of a file `Something.console.ts`,
 * wherever that lies:
 *
 *     export default {
 *       key: 'bugs',
 *       title: ['Bug reports', 'گزارش خطاها', 'Hata raporları'],
 *       order: 60,
 *       icon: RiridaBug,
 *       load: () => import('#client/platform/reports/BugReportsBoard.tsx'),
 *     } satisfies ConsoleSection
 *
 * What belongs into the sections "Operations & security" and "Service settings" fills their places instead: see
 * `ConsoleSecurity` and `ConsoleService` in `client/ui/frame/Slot.tsx`.
 */
export interface ConsoleSection {
  /** What the address calls it, `/PlatformAdmin?management=bugs`, and the right that opens it. */
  key: OperatorRight
  /** In English, Persian and Turkish. */
  title: [english: string, persian: string, turkish: string]
  /** Where it stands in the navigation: small numbers first. */
  order: number
  icon: PageIcon
  /** False while nothing is in it. */
  isThere?: boolean
  /** Whether somebody has it whose role opens it. */
  isShown?: (access: CurrentAccess) => boolean
  /** It is a page of another app, with a `main` of its own. */
  isPage?: boolean
  /** Its panels, which are loaded when somebody opens it, and begin afresh each time. */
  load: () => Promise<{ default: ComponentType }>
}
