import { hasPermission } from '#common/access/permissions.ts'
import type { Standing } from '#common/access/standing.ts'
import type { Changing } from '#server/core/feature.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'

const managesRules = ({ permissions }: Standing) => hasPermission(permissions, 'automations.manage')

/** The accounts of all who manage the automations of a workspace, or of those who may do more. */
export const findRuleManagers = async ({ queries }: Changing, workspace: string, isOne = managesRules) =>
  (await listMembers(queries, workspace)).flatMap(member => (isOne(member) ? member.id : []))
