const BLANK = '…'

const uuid = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i
const secretName = /token|code|key|secret|pass|sign|state/i

/** Ids and plain words say where somebody was. All else could open something to whoever reads it. */
const isPlain = (value: string) => /^([a-z_]{0,24}|\d{1,9})$/i.test(value) || uuid.test(value)

/** An address without what only the person may know: links to invitations, resets and shared things hold a secret. */
export function withoutSecrets(address: string) {
  const [, origin = '', path = '', query = ''] = /^([a-z]+:\/\/[^/?#]*)?([^?#]*)(\?[^#]*)?/i.exec(address)!
  // A page has one word as its path. What follows it, or stands there instead, is the key of some link.
  const segments = path.split('/').map((part, at) => (!part || (at === 1 && /^[a-z]+$/i.test(part)) ? part : BLANK))
  const values = query.replace(/(?<![^?&=])([^?&=]+)=([^&]*)/g, (pair, name: string, value: string) =>
    !secretName.test(name) && isPlain(value) ? pair : `${name}=${BLANK}`,
  )
  return origin + segments.join('/') + values
}
