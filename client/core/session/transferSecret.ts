import { tabStorage } from '#client/core/session/deviceStorage.ts'

const KEY = 'ririda:sign-in-transfer'

/** By this the tab proves, when it comes back from the central sign-in, that it has gone there itself. */
export const keepTransferSecret = (secret: string) => tabStorage.set(KEY, secret)

export function takeTransferSecret() {
  const secret = tabStorage.get(KEY) ?? undefined
  tabStorage.remove(KEY)
  return secret
}
