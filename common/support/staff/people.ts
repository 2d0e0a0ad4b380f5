import { operatorRoles } from '#common/access/operators.ts'
import type { SupportPerson } from '#common/support/tickets.ts'

/** There is one owner: whoever the deployment names. */
export const appointedRoles = operatorRoles.filter(role => role !== 'owner')
export type AppointedRole = (typeof appointedRoles)[number]

export interface PlatformPerson extends SupportPerson {
  role: (typeof operatorRoles)[number]
  /** They have not come yet. */
  isAwaited: boolean
}
