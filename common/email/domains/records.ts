/** What a domain's DNS can say of it, in the order in which people set it up. */
export const DOMAIN_RECORDS = ['OWNERSHIP', 'MX', 'SPF', 'DKIM', 'DMARC'] as const
export type DomainRecord = (typeof DOMAIN_RECORDS)[number]

export const DOMAIN_STATES = ['ACTIVE', 'SUSPENDED', 'RELEASED'] as const
export const OWNERSHIP_STATES = ['UNVERIFIED', 'VERIFIED', 'EXPIRED'] as const
export const OBSERVATION_STATES = ['MATCH', 'PRESENT', 'MISSING', 'CONFLICT', 'UNKNOWN', 'NOT_CONFIGURED'] as const

export const DOMAIN_OPERATIONS = ['DOMAIN_ACTIVATE', 'DOMAIN_SUSPEND', 'DOMAIN_RESUME', 'DOMAIN_REVOKE'] as const
export type DomainOperation = (typeof DOMAIN_OPERATIONS)[number]

export interface MailExchange {
  priority: number
  exchange: string
}

/** What was seen at one name of the DNS. */
export interface DnsObservation {
  status: (typeof OBSERVATION_STATES)[number]
  ownerName?: string
  records: (string | MailExchange)[]
}

/** How long an unproved reservation holds, and a proof that nobody renews. */
export const RESERVATION_DAYS = 7
export const PROOF_DAYS = 30

declare module '#common/core/records.ts' {
  interface Records {
    /** A domain of its own on which a workspace gives out addresses. Several may have reserved it; one at most has proved it. */
    HostedDomain: {
      /** As the DNS writes it, such as "xn--mnchen-3ya.de". */
      name: string
      state: (typeof DOMAIN_STATES)[number]
      /** EXPIRED: the proof has lapsed, and mail goes on until somebody else proves the domain. */
      ownership: (typeof OWNERSHIP_STATES)[number]
      /** The value of the TXT record that proves it. It stays the same. */
      challenge: string
      /** Until when the reservation holds without a proof, or the proof without another look. */
      heldUntil: string
      /** Since when its addresses get mail. */
      activatedAt?: string | null
      /** Rises with each change of its state. */
      revision: number
      observedAt?: string | null
      observations?: { [Record in DomainRecord]?: DnsObservation } | null
      /** By which others check the signature of its mails. The private part is kept as a secret of this record. */
      signing?: { selector: string; publicKey: string } | null
    }
  }
}
