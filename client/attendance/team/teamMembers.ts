import { presenceMark } from '#client/ui/people/presence.ts'
import type { WellbeingMember } from '#common/attendance/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Somebody as the list shows them. */
export interface TeamMember extends WellbeingMember {
  name: string
  avatarUrl: string
  /** The first of these counts as theirs. */
  teams: RecordOf<'Team'>[]
  isMe: boolean
}

/** Whoever looks at the page is here. */
export const memberPresence = ({ leave, isOnline, isMe }: Pick<TeamMember, 'leave' | 'isOnline' | 'isMe'>) =>
  presenceMark({ leave, isOnline: isOnline || isMe })
export type MemberPresence = ReturnType<typeof memberPresence>

const TEAM_TONES = ['violet', 'amber', 'blue', 'green', 'coral', 'pink'] as const

/** The colour of a team, by its place among all of them. */
export const teamTone = (teams: readonly { id: string }[], id: string | undefined) =>
  TEAM_TONES[
    Math.max(
      0,
      teams.findIndex(team => team.id === id),
    ) % TEAM_TONES.length
  ]!

const order: MemberPresence[] = ['online', 'leave', 'offline']

/** The person themselves comes first, then whoever is there. */
export function inOrder(members: readonly TeamMember[], language: string) {
  const { compare } = new Intl.Collator(language, { numeric: true })
  return members
    .map(member => ({ member, place: member.isMe ? -1 : order.indexOf(memberPresence(member)) }))
    .toSorted((one, other) => one.place - other.place || compare(one.member.name, other.member.name))
    .map(({ member }) => member)
}
