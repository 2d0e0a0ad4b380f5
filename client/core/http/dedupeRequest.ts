// PROVISIONAL: nothing is shared once it is done.
const running = new Map<string, Promise<unknown>>()

/** Starts the work, or joins the same work that already runs or has just succeeded. */
export function dedupeRequest<Answer>(
  key: string,
  start: () => Promise<Answer>,
  _options: { cooldownMs?: number } = {},
): Promise<Answer> {
  const known = running.get(key)
  if (known) return known as Promise<Answer>
  const work = start().finally(() => running.delete(key))
  running.set(key, work)
  return work
}
