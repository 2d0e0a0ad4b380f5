import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { MailTarget } from '#common/email/domains/dnsSetup.ts'
import type { DomainOperation } from '#common/email/domains/records.ts'

export interface HostedDomains {
  /** Without this nobody sees a domain. */
  canManageDomains: boolean
  /** Missing as long as nobody can have an address here. */
  target: MailTarget | null
  /** With their names as people write them. */
  items: (RecordOf<'HostedDomain'> & { displayName: string })[]
}
export const listHostedDomains = read<(input: { workspace_id?: string }) => HostedDomains>({ isDirect: true })

/** Keeps a domain for the workspace until somebody proves whose it is. The same again once that has ended. */
export const reserveDomain = change<(input: { name: string }) => RecordOf<'HostedDomain'>>()

/** Looks at the public DNS of a domain: its proof, and what it says of mail. Somebody may just have changed that. */
export const observeDomain = change<(input: { domain_id: string }) => RecordOf<'HostedDomain'>>({ cooldownMs: 0 })

export interface DomainChange {
  domain_id: string
  revision: number
  operation: DomainOperation
}
/** What an operation would do. It changes nothing. */
export const reviewDomainLifecycle = read<
  (input: DomainChange) => {
    /** How many addresses there get mail from then on, or get none any more. */
    addresses: number
    reviewHash: string
  }
>({ isDirect: true })
export const operateDomain = change<(input: DomainChange & { reviewHash: string }) => void>()
