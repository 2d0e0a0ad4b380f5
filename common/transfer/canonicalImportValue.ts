/** A value as it is compared: blanks, empty fields and the order of a list make no difference. */
export function canonicalImportValue(value: unknown): unknown {
  if (typeof value === 'string') return value.replace(/\s+/g, ' ').trim() || null
  if (!value || typeof value !== 'object') return value ?? null
  const isSomething = (each: unknown) => each !== null && each !== ''
  if (Array.isArray(value))
    return value
      .map(canonicalImportValue)
      .filter(isSomething)
      .map(each => [JSON.stringify(each), each] as const)
      .sort(([one], [other]) => one.localeCompare(other))
      .map(([, each]) => each)
  const fields = Object.entries(value)
    .map(([field, each]) => [field, canonicalImportValue(each)] as const)
    .filter(([, each]) => isSomething(each))
    .sort(([one], [other]) => (one < other ? -1 : 1))
  return fields.length ? Object.fromEntries(fields) : null
}
