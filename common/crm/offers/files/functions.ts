import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'

/** A file of a task that belongs to a ticket. */
export interface ResourceChoice {
  task_id: string
  file_key: string
  name: string
  size: number
  /** What the task is called. */
  task: string
}
export const portalFileChoices = read<(input: { record_id: string }) => ResourceChoice[]>({ staleIfError: false })

export interface NewResource {
  conversation_id: string
  task_id: string
  file_key: string
  file_name: string
}
export interface ResourceReview {
  file_name: string
  type: string
  size: number
  sha256: string
  /** Stands for all of this, and for whom it is. */
  review: string
}
export const reviewPortalResource = read<(input: NewResource) => ResourceReview>({ staleIfError: false })
export const sharePortalResource = change<(input: NewResource & { review: string }) => RecordOf<'PortalResource'>>({
  cooldownMs: 0,
})
export const revokePortalResource = change<(input: { resource_id: string }) => RecordOf<'PortalResource'>>()
/** Those that customers were given with a ticket and miss by now, as their tasks have them no more. */
export const listMissingResources = read<(input: { record_id: string }) => string[]>({ staleIfError: false })

/** What was approved for a request that the customer follows. */
export const listPortalResources = read<
  (input: PortalPlace & { case_id: string }) => { id: string; file_name: string; size: number }[]
>({ isAccountWide: true, staleIfError: false })
