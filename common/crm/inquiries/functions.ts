import type { ListPart } from '#common/console/functions.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'
import type { AttributedSource } from '#common/crm/inquiries/attribution.ts'
import type { DiscoverySource } from '#common/crm/inquiries/discoverySources.ts'
import type { SearchResult } from '#common/search/results.ts'
import type { ContactForm } from '#common/website/contactMessage.ts'

/** What a visitor has written in the contact form of the website, for whoever answers it. */
export interface PlatformInquiry extends Omit<ContactForm, 'email'> {
  id: string
  /** Missing for those who do not see how customers are reached. */
  email?: string
  /** An instant. */
  receivedAt: string
}

/** Somebody who manages a workspace, and its CRM. */
export interface InquiryRecipient {
  id: string
  email: string
  name: string
}

/** The same for those who run the platform and pass it on. */
export interface OriginalInquiry extends PlatformInquiry {
  revision: string
  /** Who has it, if anybody. */
  route: {
    workspaceId: string
    /** Empty if the workspace is gone. */
    workspaceName: string
    recipient?: InquiryRecipient
    /** It has become a lead or a ticket there, so nobody can take it back. */
    isUsed: boolean
  } | null
}

// What operators ask does not depend on the workspace in which they are, and an old answer would mislead.
const anywhere = { isAccountWide: true, staleIfError: false } as const

/** Who has an inquiry: nobody yet, or somebody who has made nothing of it so far. */
export type InquiryPlace = 'UNASSIGNED' | 'ASSIGNED' | 'ALL'

/** The newest first, each with the beginning of its message. */
export const getOriginalInquiries = read<(input: ListPart & { place: InquiryPlace }) => Page<OriginalInquiry>>(anywhere)
export const getOriginalInquiry = read<(input: { inquiry_id: string }) => OriginalInquiry>(anywhere)
/** To which workspaces one can go. Nothing but their names. */
export const getInquiryWorkspaces = read<(input: ListPart) => Page<{ id: string; name: string }>>(anywhere)
export const getInquiryRecipients = read<(input: { workspace_id: string }) => InquiryRecipient[]>(anywhere)

export interface InquiryRouting {
  inquiry_id: string
  /** As it was when the operator looked at it. */
  revision: string
}
export const assignInquiry =
  change<(input: InquiryRouting & { workspace_id: string; user_id: string }) => { id: string }>()
export const revokeInquiry = change<(input: InquiryRouting) => { id: string }>()

/** Those that were passed on to the caller in this workspace, and of which nothing has been made yet. */
export const getAssignedInquiries = read<(input: object) => PlatformInquiry[]>({ staleIfError: false })
/** Makes a lead or a ticket of one. */
export const intakeInquiry = change<
  (input: {
    inquiry_id: string
    kind: 'LEAD' | 'TICKET'
    title: string
    customer_id: string
    /** Of a lead: where it comes from, in the words of the person. */
    source?: string
    /** Of a ticket. */
    queue_id?: string
  }) => RecordOf<'CrmRecord'>
>()
/** Of what a record was made, if that was one. */
export const getInquiryOfRecord = read<(input: { record_id: string }) => PlatformInquiry | null>()

/** Where customers come from, the source with the most won deals first. */
export const getAcquisition = read<(input: object) => AttributedSource[]>()

/** Everything in this workspace that has these words and the caller may read, or what one source has of it, the newest first. */
export const discoverySearch = read<
  (input: { text: string; source?: DiscoverySource; after?: string | null }) => Page<SearchResult>
>({ isDirect: true })
