import { hashToken } from '#server/core/accounts/links.ts'

/**
 * What only one attempt to sign in elsewhere knows. It follows from the token that travels with the person, so that nothing of it is
 * stored.
 */
export const attemptSecrets = (state: string) => ({
  verifier: hashToken(`verifier ${state}`),
  nonce: hashToken(`nonce ${state}`),
})
