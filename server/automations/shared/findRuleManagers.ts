import { hasPermission } from '#common/access/permissions.ts'
import type { Changing } from '#server/core/feature.ts'
import { findMembers } from '#server/core/reach/findMembers.ts'

/** The accounts of all who manage the automations of a workspace. */
export const findRuleManagers = (c: Changing, workspace: string) =>
  findMembers(c, workspace, ({ permissions }) => hasPermission(permissions, 'automations.manage'))
