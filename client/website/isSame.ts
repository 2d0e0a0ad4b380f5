export type Fields = Record<string, unknown>

export const isFields = (value: unknown): value is Fields => !!value && typeof value === 'object'

/** Whether two parts of a document say the same. In which order the server names their fields means nothing. */
export function isSame(one: unknown, other: unknown): boolean {
  if (!isFields(one) || !isFields(other)) return one === other
  const names = new Set([...Object.keys(one), ...Object.keys(other)])
  return Array.isArray(one) === Array.isArray(other) && [...names].every(name => isSame(one[name], other[name]))
}
