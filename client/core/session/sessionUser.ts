import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import type { Account } from '#common/account/session.ts'

const SESSION_USER_KEY = 'ririda:session-user'

export const isValidSessionUser = (user: Partial<Account> | null | undefined): user is Account =>
  !!user && typeof user.id === 'string' && !!user.id && typeof user.email === 'string' && user.email.includes('@')

/** Who was signed in on this device last: the application opens with them, also without a connection. */
export function readCachedUser(): Account | null {
  try {
    const user = JSON.parse(deviceStorage.get(SESSION_USER_KEY) ?? 'null')
    return isValidSessionUser(user) ? user : null
  } catch {
    return null
  }
}

let accountId = readCachedUser()?.id ?? ''

/** The account that this tab shows, or an empty text. */
export const getAccountId = () => accountId

export function rememberSessionUser(user: Account) {
  accountId = user.id
  deviceStorage.set(SESSION_USER_KEY, JSON.stringify(user))
}

export function forgetSessionUser() {
  if (!isOtherAccount()) deviceStorage.remove(SESSION_USER_KEY)
  accountId = ''
}

/** Somebody else has signed in, in another tab. This one may not go on in their name. */
export function isOtherAccount() {
  const known = accountId && readCachedUser()
  return !!known && known.id !== accountId
}
