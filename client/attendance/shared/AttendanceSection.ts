import type { ComponentType } from 'react'
import type { CurrentAccess } from '#client/core/access/useWorkspaceAccess.ts'

/**
 * A part of the attendance page, with the tab that opens it. Each is the default export of a file `Something.attendance.ts`:
 *
 *     export default {
 *       key: 'leave',
 *       title: ['Leave', 'مرخصی', 'İzin'],
 *       order: 20,
 *       load: () => import('#client/attendance/leave/LeaveTab.tsx'),
 *     } satisfies AttendanceSection
 *
 * What can be done there stands in the page's header: `AttendanceActions`.
 */
export interface AttendanceSection {
  /** What the address calls it: `?section=leave`. */
  key: string
  /** In English, Persian and Turkish. */
  title: [english: string, persian: string, turkish: string]
  /** Where it stands in the row: small numbers first. */
  order: number
  /** A part of the address that also opens it, such as "leave_request" for links from the inbox. */
  opensFor?: string
  isShown?: (access: CurrentAccess) => boolean
  load: () => Promise<{ default: ComponentType }>
  /** Draws how much waits for the person there, beside the title of the tab. */
  loadCount?: () => Promise<{ default: ComponentType }>
}
