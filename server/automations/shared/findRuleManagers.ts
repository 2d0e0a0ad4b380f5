import { hasPermission } from '#common/access/permissions.ts'
import type { Changing } from '#server/core/feature.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'

/** The accounts of all who manage the automations of a workspace. */
export const findRuleManagers = async ({ queries }: Changing, workspace: string) =>
  (await listMembers(queries, workspace)).flatMap(({ id, permissions }) =>
    hasPermission(permissions, 'automations.manage') ? id : [],
  )
