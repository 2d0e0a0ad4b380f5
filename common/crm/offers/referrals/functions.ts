import { change, read } from '#common/core/functions.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'
import type { RecordStatus } from '#common/crm/records/recordLabels.ts'

export interface OwnReferrals {
  /** They may propose others. */
  enabled: boolean
  items: { id: string; label: string; status: RecordStatus }[]
}
/** What somebody has proposed on their page. */
export const readPortalReferrals = read<(input: PortalPlace) => OwnReferrals>({
  isAccountWide: true,
  staleIfError: false,
})
/** `permission`: the person has agreed to that. */
export const proposeReferral = change<
  (input: PortalPlace & { name: string; contact: string; permission: true }) => { id: string }
>({ cooldownMs: 0 })
