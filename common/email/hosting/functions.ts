import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { HostedOperationKind } from '#common/email/hosting/operations.ts'
import type { AddressKind } from '#common/email/hosting/records.ts'
import type { PolicyFields, PolicyIntent, PolicyOperation } from '#common/email/policies/records.ts'

export interface HostedMailOptions {
  /** This server takes mail for addresses of its people. */
  registered: boolean
  /** The workspace may have addresses on the platform's domains. */
  qualified: boolean
  operatorPaused: boolean
  canReserveAddress: boolean
  platformDomains: { id: string; asciiName: string }[]
  /** The domains of the workspace that are proved to be its own. */
  addressDomains: { id: string; name: string }[]
}
export const readHostedMailOptions = read<(input: { workspace_id?: string }) => HostedMailOptions>({ isDirect: true })

/** An address as those see it who look after it. */
export interface ShownResource extends RecordOf<'HostedResource'> {
  domainRevision?: number
  /** Its domain is not switched on, so that no mail reaches it. */
  isIdle: boolean
  ownerName: string
  /** Whether the caller may run its operations. */
  canOperate: boolean
}
/** All addresses of the workspace for its admins, and their own for others. */
export const listHostedResources = read<(input: { workspace_id?: string }) => ShownResource[]>({ isDirect: true })

export interface AddressReservation {
  platformDomainId?: string
  domainId?: string
  kind: AddressKind
  localPart: string
  name: string
  ownerUserId: string
  allowedUserIds: string[]
}
export const reserveHostedAddress =
  change<(input: AddressReservation & { workspace_id?: string }) => { resource_id: string }>()

/** Who can look after what a mailbox does by itself, for whoever manages the addresses. */
export const listPossibleOwners = read<(input: { resource_id: string }) => { id: string; name: string }[]>({
  isDirect: true,
})
export const chooseOwner =
  change<(input: { resource_id: string; revision: number; ownerUserId: string }) => RecordOf<'HostedResource'>>()

export interface AskedOperation extends PolicyFields {
  resource_id: string
  revision: number
  domainRevision?: number
  kind: HostedOperationKind | PolicyOperation
  /** The mailbox to which a new alias delivers. */
  targetResourceId?: string
}
/** What an operation would do now. It changes nothing. */
export interface HostedReview extends PolicyIntent {
  reviewHash: string
  address: string
  /** To which mailbox a new alias delivers. */
  target?: string
}
export const reviewHostedOperation = read<(input: AskedOperation) => HostedReview>({ isDirect: true })
/** Does what was reviewed, if nothing has changed since. */
export const operateHostedResource =
  change<(input: AskedOperation & { reviewHash: string }) => { operation_id: string }>()

export const listHostedOperations = read<(input: { resource_id: string }) => RecordOf<'HostedOperation'>[]>({
  isDirect: true,
})
/** Looks once more whether the mail server has done it. */
export const reconcileHostedOperation = change<(input: { operation_id: string }) => RecordOf<'HostedOperation'>>()
