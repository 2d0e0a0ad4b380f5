/** Whether two values out of JSON hold the same. A field that is undefined is one that is not there. */
export function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return false
  if (Array.isArray(one) !== Array.isArray(other)) return false
  const [mine, theirs] = [one as Record<string, unknown>, other as Record<string, unknown>]
  for (const key in mine) if (!isSame(mine[key], theirs[key])) return false
  for (const key in theirs) if (!(key in mine) && theirs[key] !== undefined) return false
  return true
}
