import { managesRules } from '#server/automations/rules/saveRule.ts'
import type { Changing } from '#server/core/feature.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'

/** The accounts of all who manage the automations of a workspace, or of those who may do more. */
export const findRuleManagers = async ({ queries }: Changing, workspace: string, isOne = managesRules) =>
  (await listMembers(queries, workspace)).flatMap(member => (isOne(member) ? member.id : []))
