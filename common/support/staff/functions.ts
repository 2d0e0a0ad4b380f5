import { change, read } from '#common/core/functions.ts'
import type { Language } from '#common/core/text/language.ts'
import type { SupportCategoryDefinition } from '#common/support/categories.ts'
import type { SupportPriority, SupportScope, SupportStatus } from '#common/support/codes.ts'
import type {
  SupportCategorySettings,
  SupportReplyTemplate,
  SupportReplyTemplateSettings,
} from '#common/support/settings.ts'
import type { AppointedRole, PlatformPerson } from '#common/support/staff/people.ts'
import type { SupportQueueView } from '#common/support/staff/queue.ts'
import type { SupportCaseReview, SupportDelivery, SupportSuggestion } from '#common/support/staff/work.ts'
import type { SupportCategoryPreview, SupportTicketRow } from '#common/support/tickets.ts'

export interface SupportQueueSearch {
  view: SupportQueueView
  category?: string
  text?: string
  /** Only cases from this workspace, and of this person. */
  customer_workspace?: string
  requester?: string
  after?: string
}
export interface SupportQueue {
  cases: SupportTicketRow[]
  /** Opens the next ones. */
  next: string | null
  definitions: SupportCategoryDefinition[]
}
export const listSupportQueue = read<(input: SupportQueueSearch) => SupportQueue>({ staleIfError: false })

/** What staff set of a case, based on a revision. */
export interface SupportCaseChange {
  case_id: string
  revision: string
  status?: SupportStatus
  stage?: string
  priority?: SupportPriority
  /** Somebody of the staff, or nobody: then it waits for the team. */
  assigned_to?: string | null
  team?: string
}
export const updateSupportCase = change<(input: SupportCaseChange) => { id: string }>({ cooldownMs: 0 })
export const clearSupportCase = change<(input: { case_id: string; cleared: boolean }) => { id: string }>({
  cooldownMs: 0,
})

export const previewSupportCategory = read<
  (input: { case_ids: string[]; category: string }) => { items: SupportCategoryPreview[] }
>({ staleIfError: false, isDirect: true })
export interface SupportCategoryMove {
  category: string
  items: { id: string; revision: string; stage: string }[]
}
export const changeSupportCategory = change<(input: SupportCategoryMove) => { moved: number }>({ cooldownMs: 0 })

export const requestSupportAccess =
  change<(input: { case_id: string; scopes: SupportScope[]; reason: string }) => { id: string }>()

export const readSupportSettings = read<
  (input: object) => { categories: SupportCategorySettings; templates: SupportReplyTemplateSettings }
>({ staleIfError: false })
export const retireSupportCategory =
  change<(input: { category: string; retired: boolean; revision: string }) => SupportCategorySettings>()
export const createSupportCategory =
  change<
    (input: { identifier: string; names: Record<Language, string>; revision: string }) => SupportCategorySettings
  >()
export const saveSupportReplyTemplates =
  change<(input: { revision: string; items: SupportReplyTemplate[] }) => SupportReplyTemplateSettings>()

// What a customer has allowed for one case. Each call asks anew whether they still do, and may do it themselves.

export interface SharedTask {
  id: string
  title: string
  /** The instant of its last change, which a new title is based on. */
  revision: string
}
export const listSharedTasks = change<(input: { grant_id: string; text?: string }) => SharedTask[]>({ isDirect: true })
export interface SharedTaskEdit {
  grant_id: string
  task_id: string
  mutation_id: string
  revision: string
  /** The title that staff have seen, and the new one. */
  seen: string
  title: string
}
export const renameSharedTask = change<(input: SharedTaskEdit) => SharedTask & { status: 'APPLIED' | 'CONFLICT' }>({
  cooldownMs: 0,
})
export interface SharedWorkspace {
  name: string
  logo_url: string
  owner_email: string
  members: number
}
export const readSharedWorkspace = change<(input: { grant_id: string }) => SharedWorkspace>({ isDirect: true })
export const renameSharedWorkspace = change<(input: { grant_id: string; name: string }) => SharedWorkspace>()

// What staff make of a case besides.

export const readSupportReview = read<(input: { case_id: string }) => SupportCaseReview>({ isDirect: true })
export interface SupportReviewChange {
  case_id: string
  note: string
  quality: 'reviewed' | 'follow_up'
  /** A task of the staff, by its link, code or id. Missing: what was linked stays so. */
  reference?: string
  revision: string
  case_revision: string
}
export const saveSupportReview = change<(input: SupportReviewChange) => { id: string }>()
export const containSupportCase = change<
  (input: { case_id: string; reason: string; case_revision: string }) => { revoked: number }
>({ cooldownMs: 0 })

/** Makes a document of a settled case, for staff to edit and review. It names nobody who took part. */
export const draftSupportGuidance =
  change<
    (input: { case_id: string; revision: string; language: Language }) => { doc_id: string; workspace_id: string }
  >()

export const readSupportDelivery = read<(input: { case_id: string }) => SupportDelivery>({ isDirect: true })
export const retrySupportDelivery = change<(input: { case_id: string; item_id: string }) => { id: string }>()

export const listServiceIncidents = read<(input: { case_id: string }) => { id: string; title: string }[]>({
  isDirect: true,
})
export const linkServiceIncident = change<
  (input: { case_id: string; incident_id: string | null; previous_id: string | null }) => { id: string }
>({ cooldownMs: 0 })

// Who runs the platform with its owner. Only the owner appoints them.

export const listPlatformStaff = read<(input: object) => PlatformPerson[]>({ staleIfError: false })
export const appointStaff =
  change<(input: { email: string; full_name?: string; role: AppointedRole }) => { id: string }>()
/** Without a role somebody is no staff any more. */
export const changeStaffRole = change<(input: { id: string; role: AppointedRole | null }) => { id: string }>({
  cooldownMs: 0,
})
/** Mails somebody once more where they choose a password. */
export const resendStaffWelcome = change<(input: { id: string }) => { id: string }>()

/** An answer that staff can begin with, from their own templates and what is known to be wrong with the service. */
export const suggestSupportReply = read<(input: { case_id: string }) => SupportSuggestion>({ isDirect: true })
/** Sends the answer, and sets the rest as it was suggested, unless something has changed since. */
export const applySupportSuggestion = change<
  (input: Omit<SupportSuggestion, 'sources'> & { case_id: string }) => { id: string }
>({ cooldownMs: 0 })
