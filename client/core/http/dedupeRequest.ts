interface Shared {
  work: Promise<unknown>
  record?: string
}

export interface DedupeOptions {
  /** How long a success is still shared, so that a double click is one write. */
  cooldownMs?: number
  /** Which record is written, such as `Task:<id>`. Another write to it ends the sharing: A, B, A must end on A. */
  record?: string
}

const shared = new Map<string, Shared>()

/** Starts the work, or joins the same work that already runs or has just succeeded. */
export function dedupeRequest<Answer>(
  key: string,
  start: () => Promise<Answer>,
  { cooldownMs = 500, record }: DedupeOptions = {},
): Promise<Answer> {
  const known = shared.get(key)
  if (known) return known.work as Promise<Answer>

  if (record) for (const [other, entry] of shared) if (entry.record === record) shared.delete(other)
  const entry: Shared = { record, work: run() }
  const forget = () => {
    if (shared.get(key) === entry) shared.delete(key)
  }
  async function run() {
    try {
      const answer = await Promise.resolve().then(start) // not before the entry stands
      if (cooldownMs > 0) setTimeout(forget, cooldownMs)
      else forget()
      return answer
    } catch (error) {
      forget()
      throw error
    }
  }
  shared.set(key, entry)
  return entry.work as Promise<Answer>
}
