/** A fresh id, which begins with its kind: for records, requests and changes that this browser names itself. */
export function newClientRequestId(kind: string) {
  // Browsers keep crypto.randomUUID from pages that come over plain HTTP, as in a local network.
  const random = Array.from(crypto.getRandomValues(new Uint8Array(16)), byte => byte.toString(16).padStart(2, '0'))
  return `${kind}-${random.join('')}`
}
