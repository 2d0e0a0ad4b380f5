import { hasPermission } from '#common/access/permissions.ts'
import type { Reading } from '#server/core/feature.ts'

/** Whoever manages the people of the workspace sees how all of its work stands. */
export const seesAllWork = ({ caller }: Pick<Reading, 'caller'>) => hasPermission(caller.permissions, 'members.manage')
