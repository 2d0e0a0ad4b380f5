const addressOf = (file: object) => (file as { file_url?: unknown }).file_url

/** The files of something with others that come to it, each once. */
export function mergeFiles<File extends object>(existing: readonly File[], added: readonly File[]) {
  const known = new Set(existing.map(addressOf))
  return [...existing, ...added.filter(file => !addressOf(file) || !known.has(addressOf(file)))]
}

/** The same files without some of them. */
export function withoutFiles<File extends object>(existing: readonly File[], gone: readonly object[]) {
  const addresses = new Set(gone.map(addressOf).filter(Boolean))
  return existing.filter(file => !addresses.has(addressOf(file)))
}
