/** After so many days a request can not be answered any more. */
export const EXPIRY_DAYS = ['7', '30', '90'] as const
export type Expiry = 'NEVER' | 'CUSTOM' | (typeof EXPIRY_DAYS)[number]

/** The end of the last day on which a request can be answered, where the person is. */
export function expiresAt(expiry: Expiry, customDay: string, now = new Date()) {
  if (expiry === 'NEVER' || (expiry === 'CUSTOM' && !customDay)) return null
  const end = expiry === 'CUSTOM' ? new Date(`${customDay}T00:00`) : new Date(now)
  if (expiry !== 'CUSTOM') end.setDate(end.getDate() + Number(expiry))
  end.setHours(23, 59, 59, 999)
  return end.toISOString()
}
