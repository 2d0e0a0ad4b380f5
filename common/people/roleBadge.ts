export interface BadgedMember {
  member_type?: string | null
  is_owner?: boolean
  role?: { name: string } | null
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

export const roleTextOf = ({ is_owner, role }: BadgedMember) => (is_owner ? 'Owner' : (role?.name ?? '')).trim()

/** How a member's role is marked in lists. It says nothing of what they may do. */
export function roleBadgeKind(member: BadgedMember): RoleBadgeKind {
  if (member.member_type?.trim().toUpperCase() === 'GUEST') return 'guest'
  const text = ` ${roleTextOf(member)
    .toLowerCase()
    .replace(/[\s_-]+/g, ' ')} `
  if (!text.trim()) return 'unassigned'
  return marks.find(([, words]) => words.some(word => text.includes(` ${word} `)))?.[0] ?? 'custom'
}
