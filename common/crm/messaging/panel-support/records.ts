import type { ConnectionState } from '#common/connections/connectionState.ts'
import type { SmsProviderId } from '#common/usage/smsPanels.ts'

export const PANEL_SUPPORT_SCOPES = ['READ_LINES', 'READ_BALANCE'] as const
/** What a colleague reads of an account that is a customer's. */
export type PanelSupportScope = (typeof PANEL_SUPPORT_SCOPES)[number]

export const PANEL_SUPPORT_STATES = ['PENDING', 'ACTIVE', 'DECLINED', 'REVOKED'] as const
export type PanelSupportState = (typeof PANEL_SUPPORT_STATES)[number]

export const PANEL_SUPPORT_DECISIONS = ['APPROVE', 'DECLINE', 'REVOKE'] as const
export type PanelSupportDecision = (typeof PANEL_SUPPORT_DECISIONS)[number]

/** For so many hours at most somebody reads it. */
export const MOST_SUPPORT_HOURS = 72

export interface LastingSupport {
  state: PanelSupportState
  requestedUntil: string
  expires_at: string | null
}

/** When access ends, or is not asked for any more. */
export const endOfSupport = ({ requestedUntil, expires_at }: Omit<LastingSupport, 'state'>) =>
  expires_at ?? requestedUntil

/** How it stands at an instant: nobody ends what is over by itself. */
export const supportStateAt = (grant: LastingSupport, now = new Date().toISOString()): PanelSupportState | 'EXPIRED' =>
  (grant.state === 'PENDING' || grant.state === 'ACTIVE') && endOfSupport(grant) <= now ? 'EXPIRED' : grant.state

declare module '#common/core/records.ts' {
  interface Records {
    /**
     * An account at a provider of text messages that is a customer's, and that the business helps them with. Nothing leaves by it, and
     * nothing that it holds is stored. What opens it is a secret.
     */
    PanelSupportBinding: ConnectionState & {
      /** The service account: there is one for each at most. */
      account_id: string
      provider: SmsProviderId
      accountName: string
      /** Who decides for the customer: a `PortalPrincipal`. */
      principal_id: string
      /** How the business knows that it is theirs. */
      ownershipEvidence: string
    }
    /** One colleague may read some of it for a time, once the customer has agreed. */
    PanelSupportGrant: LastingSupport & {
      account_id: string
      principal_id: string
      grantee_email: string
      /** What the customer calls that colleague. */
      outwardLabel: string
      reason: string
      requestedScopes: PanelSupportScope[]
      approvedScopes: PanelSupportScope[]
    }
  }
}
