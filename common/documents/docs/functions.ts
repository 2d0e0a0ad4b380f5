import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { DocText } from '#common/documents/docs/joinDocTexts.ts'
import type { DocScope } from '#common/documents/docs/records.ts'

export interface SavedDoc {
  doc: RecordOf<'Doc'>
}

export const createDoc = change<
  (input: {
    workspace_id?: string
    scope_type: DocScope
    scope_id: string
    title: string
    body_rich?: string
    template_id?: string
    is_private?: boolean
    /** It lies where this folder does, whatever the scope says. */
    folder_id?: string
  }) => SavedDoc
>()

/**
 * What is not named stays as it is, and so does what others have saved since `base_revision`. Refused if they have changed the same
 * paragraphs, unless the caller has seen their text.
 */
export const updateDoc = change<
  (input: {
    doc_id: string
    title?: string
    body_rich?: string
    base_revision: number
    /** The caller has seen the document up to here: what they have written replaces what stands in the same place. */
    seen_revision?: number
    change_summary?: string
  }) => SavedDoc
>({ cooldownMs: 0 })

/** How many private documents of others lie in a folder, which the person doesn't see. */
export const countClosedInDocFolder = read<(input: { folder_id: string }) => number>()

/** Puts a folder into the trash with all that lies in it, and tells those whose private documents go too. */
export const deleteDocFolder = change<(input: { folder_id: string }) => { id: string }>()

/** Makes a PDF of the document as it is saved, for the caller alone. */
export const printDoc = change<(input: { doc_id: string }) => { file_url: string; file_name: string }>()

/**
 * Whoever reads the document finds the task there, as far as they may read that too. Asked twice, it is linked once. `task_id` says which one is
 * meant where a partner's workspace has another one of this number.
 */
export const linkDocToTask = change<
  (input: { doc_id: string; task_number: number; task_id?: string }) => { link: RecordOf<'DocTaskLink'> }
>({ cooldownMs: 0 })

/** Tells those whose addresses stand in the text. With the same `comment_id` again, it is said once. */
export const addDocComment = change<
  (input: { doc_id: string; comment_id: string; body: string }) => RecordOf<'DocComment'>
>({ cooldownMs: 0 })

/** Asks somebody about the document as it is now. */
export const requestDocApproval = change<
  (input: { doc_id: string; approval_id: string; reviewer_email: string }) => RecordOf<'DocApproval'>
>({ cooldownMs: 0 })

/** The text about which the caller was asked, also if others stand there by now. */
export const readAskedDoc = read<(input: { approval_id: string }) => DocText>()

/** Only whoever was asked decides. */
export const decideDocApproval = change<
  (input: { approval_id: string; status: 'approved' | 'rejected' }) => RecordOf<'DocApproval'>
>({ cooldownMs: 0 })
