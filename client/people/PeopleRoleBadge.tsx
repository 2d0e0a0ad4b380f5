/*
 * Turns a member's role into one badge and their business roles into further ones. `roleBadgeKind`
 * sorts the member into a kind, which picks icon and tone from `looks`, while the text comes from
 * a fixed label or the localized role name. Business roles skip that table and bring their own
 * colour.
 */
import type { CSSProperties } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/people/copy.ts'
import { RiridaBadgeCheck } from '#client/ui/icons/RiridaBadgeCheck.ts'
import { RiridaCrown } from '#client/ui/icons/RiridaCrown.ts'
import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'
import { RiridaUserCheck } from '#client/ui/icons/RiridaUserCheck.ts'
import { RiridaUserMinus } from '#client/ui/icons/RiridaUserMinus.ts'
import { RiridaUserSettings } from '#client/ui/icons/RiridaUserSettings.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import type { Post } from '#common/people/peopleRows.ts'
import { type BadgedMember, roleBadgeKind, roleTextOf } from '#common/people/roleBadge.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'

/**
 * Needs an entry for each kind that `roleBadgeKind` can return, since the lookup has no fallback.
 * `tone` becomes the end of a class name, `rd-tone-warning` for an intern, so a search for the
 * full class does not lead here.
 */
const looks = {
  guest: { Icon: RiridaUserMinus, tone: 'neutral' },
  owner: { Icon: RiridaCrown, tone: 'primary' },
  intern: { Icon: RiridaUserCheck, tone: 'warning' },
  admin: { Icon: RiridaUserSettings, tone: 'info' },
  'team-lead': { Icon: RiridaPlainPeople, tone: 'automation' },
  member: { Icon: RiridaUser, tone: 'neutral' },
  custom: { Icon: RiridaBadgeCheck, tone: 'vault' },
  unassigned: { Icon: RiridaUser, tone: 'neutral' },
}

/** What somebody is in the workspace. */
export function PeopleRoleBadge({ member }: { member: BadgedMember }) {
  const t = useText()
  const { language } = useLanguage()
  const kind = roleBadgeKind(member)
  const { Icon, tone } = looks[kind]
  // Guests and people without a role get fixed words; the other kinds fall through to the name of
  // their role.
  const label =
    (kind === 'guest' && t('Guest')) ||
    (kind === 'unassigned' && t('No role')) ||
    localizedRoleName(roleTextOf(member), language)
  return (
    <Badge data-role={kind} title={label} className={`max-w-full rd-tone-${tone}`}>
      <Icon aria-hidden />
      <bdi className="truncate">{label}</bdi>
    </Badge>
  )
}

/** The business roles that somebody holds, each in its colour. */
export function BusinessRoleBadges({ posts }: { posts: readonly Post[] }) {
  // The colour travels in the custom property `--tone`, which `CSSProperties` does not know, hence
  // the cast.
  return posts.map(({ id, name, color }) => (
    <Badge key={id} title={name} className="rd-tone-own max-w-full" style={{ '--tone': color } as CSSProperties}>
      <bdi className="truncate">{name}</bdi>
    </Badge>
  ))
}
