import { useText } from '#client/interactions/people/copy.ts'
import type { InteractionRole } from '#common/interactions/participants.ts'

/** What the roles of an interaction are called. */
export function useRoleName() {
  const t = useText()
  const names = { ADMIN: t('Admin'), ROUTER: t('Router'), MEMBER: t('Member') }
  return (role: InteractionRole) => names[role]
}
