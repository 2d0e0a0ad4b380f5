/** Whether something from outside has fields, whatever these hold. A list has none. */
export const isRecord = (value: unknown): value is Record<string, unknown> =>
  !!value && typeof value === 'object' && !Array.isArray(value)
