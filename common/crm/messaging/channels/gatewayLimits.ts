const KB = 1024
const MB = 1024 * KB

interface Limit {
  first: number
  least: number
  most: number
  /** It is stored in bytes, and people write it in KB. */
  isSize?: true
}

/** How much visitors of a website may send. */
export const WEBSITE_GATEWAY_LIMITS = {
  messagesPerMinute: { first: 12, least: 1, most: 60 },
  newSessionsPerIpHour: { first: 10, least: 1, most: 100 },
  sessionHours: { first: 24, least: 1, most: 72 },
  attachmentBytes: { first: 5 * MB, least: KB, most: 10 * MB, isSize: true },
  filesPerMessage: { first: 3, least: 0, most: 5 },
  attachmentBytesPerSession: { first: 10 * MB, least: KB, most: 50 * MB, isSize: true },
  attachmentBytesPerDay: { first: 100 * MB, least: KB, most: 1024 * MB, isSize: true },
  retentionDays: { first: 30, least: 1, most: 365 },
} satisfies Record<string, Limit>

export type GatewayLimits = Record<keyof typeof WEBSITE_GATEWAY_LIMITS, number>

const entries = Object.entries(WEBSITE_GATEWAY_LIMITS) as [keyof GatewayLimits, Limit][]

/** What a gateway allows, and of what it does not say what is usual. */
export const limitsOf = (limits: Partial<GatewayLimits> = {}) =>
  Object.fromEntries(entries.map(([name, { first }]) => [name, limits[name] ?? first])) as GatewayLimits
