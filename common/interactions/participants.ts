import type { InteractionTerms } from '#common/interactions/terms.ts'

/** ROUTER: passes on the tasks that the other side hands over. No role makes anybody a member of the other workspace. */
export const INTERACTION_ROLES = ['ADMIN', 'ROUTER', 'MEMBER'] as const
export type InteractionRole = (typeof INTERACTION_ROLES)[number]

export const INTERACTION_PERMISSIONS = [
  'canChat',
  'canDirectMessage',
  'canMentionWorkspace',
  'canAssign',
  'canShareTasks',
  'canRouteTasks',
  'canCreatePrivateTask',
  'canManageContainers',
] as const
export type InteractionPermissionKey = (typeof INTERACTION_PERMISSIONS)[number]
export type PermissionOverrides = Partial<Record<InteractionPermissionKey, boolean>>

/** How a side names one of its people. */
export interface ChosenParticipant {
  email: string
  role: InteractionRole
  permission_overrides?: PermissionOverrides
}

/** What the terms switch off for everybody, whatever somebody has decided about one person. */
export function isBlocked(key: InteractionPermissionKey, terms: Partial<InteractionTerms>) {
  if (key === 'canChat' || key === 'canDirectMessage') return terms.allowCrossWorkspaceChat === false
  if (key === 'canMentionWorkspace') return terms.allowMentions === false
  return key === 'canAssign' && terms.allowAssignments === false
}

const routing: readonly InteractionPermissionKey[] = ['canShareTasks', 'canRouteTasks', 'canAssign']

/** What a role may do as long as nobody has decided otherwise for the person. */
function isRoleDefault(role: InteractionRole, key: InteractionPermissionKey, terms: Partial<InteractionTerms>) {
  if (role === 'ADMIN') return true
  if (key === 'canChat')
    return terms.channelMode !== 'ANNOUNCEMENTS' && (role === 'ROUTER' || terms.memberCanChat !== false)
  if (key === 'canDirectMessage') return true
  if (key === 'canMentionWorkspace') return role === 'ROUTER' || terms.memberCanMention !== false
  if (role === 'ROUTER')
    return key === 'canCreatePrivateTask' ? terms.routerCanCreatePrivateTask !== false : routing.includes(key)
  if (key === 'canAssign') return terms.memberCanAssign === true
  return key === 'canShareTasks' && terms.fullInteraction === true
}

/** What somebody may do in an interaction: the terms go first, then what was decided for the person, then the role. */
export const hasInteractionPermission = (
  key: InteractionPermissionKey,
  { role, permission_overrides = {} }: Pick<ChosenParticipant, 'role' | 'permission_overrides'>,
  terms: Partial<InteractionTerms>,
) => !isBlocked(key, terms) && (permission_overrides[key] ?? isRoleDefault(role, key, terms))
