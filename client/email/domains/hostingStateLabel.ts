import type { useText } from '#client/email/domains/copy.ts'
import type { DnsCheckState } from '#common/email/domains/dnsSetup.ts'

const states = {
  ACTIVE: 'Active reservation',
  SUSPENDED: 'Suspended reservation',
  RELEASED: 'Released',
  VERIFIED: 'Ownership verified',
  UNVERIFIED: 'Ownership not verified',
  EXPIRED: 'Ownership proof expired',
  MATCH: 'Exact ownership TXT matched',
  PRESENT: 'Record observed',
  MISSING: 'No exact record observed',
  CONFLICT: 'Conflicting records',
  UNKNOWN: 'Observation unknown',
  NOT_CONFIGURED: 'Not configured',
} as const
type Text = ReturnType<typeof useText>

/** What people read of a domain's reservation, of its proof, and of what its DNS says. */
export const hostingStateLabel = (state: keyof typeof states, t: Text) => t(states[state])

const checks: Record<
  DnsCheckState,
  'Verified' | 'Not checked yet' | 'Check again' | 'Check unavailable' | 'Needs attention'
> = {
  MATCH: 'Verified',
  NOT_CHECKED: 'Not checked yet',
  EXPIRED: 'Check again',
  UNKNOWN: 'Check unavailable',
  NEEDS_CHANGE: 'Needs attention',
}
/** The same for a record that is to stand in the DNS. */
export const dnsCheckStateLabel = (state: DnsCheckState, t: Text) => t(checks[state])
