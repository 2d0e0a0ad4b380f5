const addressOf = (file: object) => (file as { file_url?: unknown }).file_url

/** The files of something with others that come to it, each once. */
export function mergeFiles<File extends object>(existing: readonly File[], added: readonly File[]) {
  const known = new Set(existing.map(addressOf))
  return [...existing, ...added.filter(file => !addressOf(file) || !known.has(addressOf(file)))]
}
