import type { ChosenParticipant, InteractionRole, PermissionOverrides } from '#common/interactions/participants.ts'
import type { InteractionTerms } from '#common/interactions/terms.ts'

/** Whom somebody has chosen, by address. In a full connection nobody is chosen, and this waits for another mode. */
export interface ParticipantChoice {
  roles: Record<string, InteractionRole>
  /** What was decided for a person, and not by their role. */
  overrides: Record<string, PermissionOverrides>
}

/** Nobody but whoever chooses, if nothing else is known. */
export function chooseAmong(
  known: readonly (ChosenParticipant & { permissions?: PermissionOverrides })[] | undefined,
  ownEmail: string,
): ParticipantChoice {
  const people = (Array.isArray(known) ? known : []).filter(({ email }) => email)
  const own: ChosenParticipant[] = ownEmail ? [{ email: ownEmail, role: 'ADMIN' }] : []
  const chosen = people.length ? people : own
  return {
    roles: Object.fromEntries(chosen.map(({ email, role }) => [email, role])),
    overrides: Object.fromEntries(
      people.map(({ email, permission_overrides, permissions }) => [email, permission_overrides ?? permissions ?? {}]),
    ),
  }
}

/** After a full connection somebody has to look after it again. */
export const withAdmin = (choice: ParticipantChoice, ownEmail: string): ParticipantChoice =>
  Object.values(choice.roles).includes('ADMIN') || !ownEmail
    ? choice
    : { ...choice, roles: { ...choice.roles, [ownEmail]: 'ADMIN' } }

export function toggled({ roles, overrides }: ParticipantChoice, email: string): ParticipantChoice {
  if (!(email in roles)) return { roles: { ...roles, [email]: 'MEMBER' }, overrides }
  const { [email]: _role, ...others } = roles
  const { [email]: _own, ...rest } = overrides
  return { roles: others, overrides: rest }
}

interface Colleague {
  email: string
  isGuest: boolean
}

/** Who takes part: in a full connection everybody but the workspace's own guests. */
export const participantsOf = (
  { roles, overrides }: ParticipantChoice,
  { fullInteraction }: Pick<InteractionTerms, 'fullInteraction'>,
  colleagues: readonly Colleague[],
): ChosenParticipant[] =>
  fullInteraction
    ? colleagues.filter(({ isGuest }) => !isGuest).map(({ email }) => ({ email, role: 'MEMBER' }))
    : Object.entries(roles).map(([email, role]) => ({ email, role, permission_overrides: overrides[email] ?? {} }))
