import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { authService } from '#client/core/session/authService.ts'
import type { Profile } from '#common/account/session.ts'
import * as functions from '#common/people/functions.ts'

export const { messengerProfile } = callable(functions)

/** Saves some of what the person says of themselves. Every open view of theirs shows it. */
export async function saveProfile(changes: Partial<Profile>) {
  const user = await authService.updateUser(changes)
  dispatchAppEvent('ririda:profile-updated', { user })
}
