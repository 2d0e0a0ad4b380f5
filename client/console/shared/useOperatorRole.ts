import { useAuth } from '#client/core/session/useAuth.ts'
import { operatorRoleOf } from '#common/access/operators.ts'

/** What the signed-in person does for the platform, or nothing. `mayOperate` says what goes with it. */
export function useOperatorRole() {
  const { user } = useAuth()
  return user ? operatorRoleOf(user, user.access_settings) : null
}
