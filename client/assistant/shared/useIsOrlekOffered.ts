import { ORLEK_UI_ENABLED } from '#client/core/access/orlek.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { isPreviewUser } from '#common/access/identities.ts'

/** Whether this build has the assistant, and the person is among those who try it. */
export function useIsOrlekOffered() {
  const { user } = useAuth()
  return ORLEK_UI_ENABLED && !!user?.access_settings && isPreviewUser(user, user.access_settings)
}
