import type { Day } from '#common/core/days.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'

/** What the server makes of a sentence. */
export interface CaptureProposal {
  proposalJson: {
    title: string
    description?: string
    priority?: string
    dueDate?: Day
    listId?: string
  }
  /** "listId", if nothing says where it belongs. */
  missingFields: string[]
  /** Names this attempt, which makes one task at most. */
  sourceRefId: string
}

/** Understands a task that somebody describes in their own words. `today` is their day. */
export const parseAICapture = read<
  (input: {
    workspace_id: string
    text: string
    today: Day
    context_scope: Pick<Records['View'], 'scope_type' | 'scope_id'> & { default_list_id?: string }
  }) => CaptureProposal
>({ isDirect: true })

/** Makes the task. */
export const confirmAICapture = change<
  (input: {
    workspace_id: string
    proposal_json: CaptureProposal['proposalJson']
    chosen_list_id: string
    source_ref_id: string
    /** Those that every task of the list must have. */
    custom_fields_values?: Record<string, unknown>
  }) => RecordOf<'Task'>
>()
