// PROVISIONAL: nothing is cached yet.

export interface ReadOptions {
  /** How long an answer is served again without asking the server. */
  ttlMs?: number
  /** How long it is kept on the device, for the next start or a lost connection. */
  persistMs?: number
  forceFresh?: boolean
  /** When the server cannot be reached, an older answer is better than none. */
  staleIfError?: boolean
  restart?: boolean
  signal?: AbortSignal
  workspaceScoped?: boolean
  awaitPersistentRevalidation?: boolean
}

export const readKey = (kind: string, name: string, record: object) => `${kind}:${name}:${JSON.stringify(record)}`

/** Answers from the cache, or loads, once for all who ask meanwhile. */
export const readThrough = <Answer>(
  _key: string,
  load: (signal: AbortSignal) => Promise<Answer>,
  { signal = new AbortController().signal }: ReadOptions = {},
): Promise<Answer> => load(signal)

/** Forgets the answers whose full key (scope::key) fits, or all of them. */
export function invalidateReads(_fits?: (fullKey: string) => boolean) {}
