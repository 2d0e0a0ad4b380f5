import { hasPermission } from '#common/access/permissions.ts'
import type { Changing } from '#server/core/feature.ts'
import { findMembers } from '#server/core/reach/findMembers.ts'

/** The accounts of all who look after the payments of a workspace. */
export const findPaymentManagers = (c: Changing, workspace: string) =>
  findMembers(
    c,
    workspace,
    ({ standing, permissions }) => standing === 'MANAGE' && hasPermission(permissions, 'crm.access'),
  )
