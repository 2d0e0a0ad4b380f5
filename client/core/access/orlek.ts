import { isPreviewUser } from '#common/access/identities.ts'
import type { Account } from '#common/account/session.ts'

const isBuiltIn =
  String(import.meta.env.VITE_ORLEK_UI_ENABLED ?? '')
    .trim()
    .toLowerCase() === 'true'

/** Whether this build has the assistant, and the person is among those who try it. */
export const isOrlekOffered = (user: Account | null) =>
  isBuiltIn && !!user?.access_settings && isPreviewUser(user, user.access_settings)
