import { EMAIL_ONLY } from '#common/access/standing.ts'

export interface BadgedMember {
  member_type?: string | null
  is_owner?: boolean
  role?: { name: string } | null
  access_mode?: string | null
}

/** The words by which a role gets its mark. The first that fit decide. */
const marks = [
  ['guest', ['guest']],
  ['owner', ['owner']],
  ['intern', ['intern']],
  ['admin', ['admin', 'administrator']],
  ['team-lead', ['team lead', 'team leader']],
  ['member', ['member', 'user']],
] as const

export type RoleBadgeKind = (typeof marks)[number][0] | 'custom' | 'unassigned'

export function roleTextOf({ is_owner, role, access_mode }: BadgedMember) {
  if (is_owner) return 'Owner'
  return access_mode === EMAIL_ONLY.accessMode ? 'Email only' : (role?.name ?? '').trim()
}

/** How a member's role is marked in lists. It says nothing of what they may do. */
export function roleBadgeKind(member: BadgedMember): RoleBadgeKind {
  if (member.member_type?.trim().toUpperCase() === 'GUEST') return 'guest'
  const text = ` ${roleTextOf(member)
    .toLowerCase()
    .replace(/[\s_-]+/g, ' ')} `
  if (!text.trim()) return 'unassigned'
  return marks.find(([, words]) => words.some(word => text.includes(` ${word} `)))?.[0] ?? 'custom'
}
