const toBase64Url = (bytes: Uint8Array) =>
  btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replaceAll('=', '')

/** A text that nobody can guess. */
export const newSecret = () => toBase64Url(crypto.getRandomValues(new Uint8Array(32)))

/** What may be shown of a secret: by the secret itself somebody proves later that they have begun. */
export async function challengeOf(secret: string) {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(secret))
  return toBase64Url(new Uint8Array(digest))
}
