import { initialsOf } from '#client/ui/icons/entities/initialsOf.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import { displayNameScore, normalizeNameText } from '#common/core/text/displayName.ts'
import { firstText, profileOf } from '#common/people/memberDirectory.ts'

/** Somebody who is mentioned, as a chip or a card shows them. */
export interface MentionPerson {
  email: string
  name: string
  avatarUrl: string
  initials: string
  role: string
  teamNames: string[]
}

type NamedTeam = string | { name?: string | null; alias?: string | null } | null

interface Mentioned {
  email?: string | null
  /** The name that stands in the text. */
  label?: string | null
  profile?: object | null
  teams?: readonly NamedTeam[] | null
}

/** An address, and what stands in for a name, tell nobody who is meant. */
export const isUsableMentionName = (name: string, email: string) =>
  !name.includes('@') && displayNameScore(name, 'name', email) > 0

/** "sara.moradi@example.com" is probably Sara Moradi. */
export const nameFromEmail = (email: string) =>
  email
    .split('@')[0]!
    .split(/[._+-]+/)
    .filter(Boolean)
    .map(word => word[0]!.toUpperCase() + word.slice(1))
    .join(' ')

const nameFields = ['full_name', 'display_name', 'name']
const pictureFields = ['avatar_url', 'photo_url', 'image']

export function resolveMentionPerson({ email, label, profile, teams }: Mentioned): MentionPerson {
  const inner = profileOf(profile)
  const address = normalizeEmail(email) || normalizeEmail(firstText(profile, ['email', 'user_email']))
  const candidates = [profile, inner].flatMap(record => nameFields.map(field => firstText(record, [field])))
  const usable = [...candidates, label].map(normalizeNameText).find(name => isUsableMentionName(name, address))
  const name = usable || nameFromEmail(address) || label?.trim() || 'User'
  const { team_affiliations } = (profile ?? {}) as { team_affiliations?: unknown }
  const affiliations = Array.isArray(team_affiliations) ? (team_affiliations as NamedTeam[]) : []
  const teamNames = [...(teams ?? []), ...affiliations].map(team =>
    (typeof team === 'string' ? team : team?.name || team?.alias || '').trim(),
  )
  return {
    email: address,
    name,
    avatarUrl: firstText(profile, pictureFields) ?? firstText(inner, pictureFields) ?? '',
    initials: initialsOf(name),
    role: firstText(profile, ['workspace_role', 'role_name', 'account_role', 'role']) ?? '',
    teamNames: [...new Set(teamNames.filter(Boolean))],
  }
}
