import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type {
  PanelSupportDecision,
  PanelSupportScope,
  PanelSupportState,
} from '#common/crm/messaging/panel-support/records.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'
import type { SmsCredentials, SmsProviderId } from '#common/usage/smsPanels.ts'

type Grant = RecordOf<'PanelSupportGrant'>

/** Connects a service account with the customer's own account, once the provider lets us in. Another one ends all access to the one before. */
export const bindPanel = change<
  (input: {
    account_id: string
    provider: SmsProviderId
    credentials: SmsCredentials
    principal_id: string
    ownershipEvidence: string
  }) => RecordOf<'PanelSupportBinding'>
>({ cooldownMs: 0 })
/** Forgets what opens the customer's account. */
export const unbindPanel = change<(input: { account_id: string }) => { account_id: string }>()

/** Asks the customer to let one colleague read something. */
export const requestPanelSupport = change<
  (
    input: Pick<Grant, 'account_id' | 'grantee_email' | 'outwardLabel' | 'reason'> & {
      scopes: PanelSupportScope[]
      hours: number
    },
  ) => Grant
>()
export const withdrawPanelSupport = change<(input: { grant_id: string }) => Grant>()

export interface ApprovedPanelData {
  balance: { amount: string; unit: string } | null
  senderLines: string[] | null
  /** An instant. */
  checkedAt: string
}
/** Asks the provider, each time. Nothing of the answer is kept. */
export const readApprovedPanel = read<(input: { grant_id: string }) => ApprovedPanelData>({
  staleIfError: false,
  isDirect: true,
})

/** The same as the customer sees it. */
export interface AskedSupport extends Pick<
  Grant,
  'id' | 'outwardLabel' | 'reason' | 'requestedScopes' | 'approvedScopes'
> {
  revision: string
  provider: string
  accountName: string
  state: PanelSupportState | 'EXPIRED'
  until: string
  /** False while the account can not be opened: then nobody can agree to that. */
  sourceReady: boolean
}
export const listPortalPanelSupport = read<(input: PortalPlace) => AskedSupport[]>({
  isAccountWide: true,
  staleIfError: false,
})
export const decidePanelSupport = change<
  (
    input: PortalPlace & {
      grant_id: string
      revision: string
      decision: PanelSupportDecision
      scopes: PanelSupportScope[]
      hours: number
    },
  ) => { id: string }
>()
