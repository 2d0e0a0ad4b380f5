/** Whether a segment, a view, a rule or the like names a field that the workspace has defined, or asks there for this option. */
export function asksFor(definition: unknown, name: string, option?: string): boolean {
  const named = new RegExp(`(^|[^a-z\\d_-])${name}(?![a-z\\d_-])`)
  function visit(value: unknown): boolean {
    if (typeof value === 'string')
      return option === undefined ? named.test(value) : value.endsWith(`/${name}=${option}`)
    if (!value || typeof value !== 'object') return false
    const { field, value: compared } = value as { field?: unknown; value?: unknown }
    if (option !== undefined && typeof field === 'string' && named.test(field) && [compared].flat().includes(option))
      return true
    return Object.entries(value).some(([key, part]) => (option === undefined && named.test(key)) || visit(part))
  }
  return visit(definition)
}
