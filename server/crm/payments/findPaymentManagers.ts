import { hasPermission } from '#common/access/permissions.ts'
import type { Changing } from '#server/core/feature.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'

/** The accounts of all who look after the payments of a workspace. */
export const findPaymentManagers = async ({ queries }: Changing, workspace: string) =>
  (await listMembers(queries, workspace)).flatMap(({ id, standing, permissions }) =>
    standing === 'MANAGE' && hasPermission(permissions, 'crm.access') ? id : [],
  )
