import type { AssistantContext, AssistantRun } from '#common/assistant/runs.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

export interface AssistantQuestion {
  workspace_id: string
  /** Names this question: asked again, it gets the answer that it has got. */
  id?: string
  /** The conversation that it goes on or begins. */
  session_id?: string
  instruction: string
  /** Spoken answers are short. */
  surface?: 'text' | 'voice'
  context?: AssistantContext
  language?: Language
  /** In which the person's days begin. */
  time_zone?: string
}

/** Asks the assistant for something. What it would change waits in a proposal. */
export const runAssistant = read<(input: AssistantQuestion) => AssistantRun & { session_id: string }>({
  isDirect: true,
})

/** Lets a proposal happen, once: whoever presses again gets what came of it. */
export const confirmProposal = read<(input: { proposal_id: string; confirm: true }) => RecordOf<'AssistantProposal'>>({
  isDirect: true,
})

/** The same by words, in the latest proposal of a conversation. What deletes, or asks for a press, is refused. */
export const confirmLatestProposal = read<
  (input: {
    workspace_id: string
    proposal_id?: string | null
    session_id?: string | null
    confirm: true
    confirmation_source: 'voice' | 'text'
    confirmation_text: string
  }) => RecordOf<'AssistantProposal'>
>({ isDirect: true })

/** Drops a conversation with all that was said in it. */
export const deleteAssistantSession = change<(input: { session_id: string }) => object>()

/** Takes a question back that is not answered yet: nothing comes of it any more. */
export const stopAssistant = change<(input: { id: string }) => object>()

/** A task that the assistant has drafted, as the person has corrected it. */
export interface ReviewedDraft {
  title: string
  description: string
  dueDate: string
  priority?: string
  tags: string[]
  checklist: { text: string }[]
  subtasks: { title: string; dueDate?: string | null }[]
  /** Those without which no task is made in its list. */
  custom_fields_values?: Record<string, unknown>
}

/** Makes the task, and with it confirms the proposal that `aiRequestLogId` names: once. */
export const aiTaskConfirm = change<
  (input: {
    workspaceId: string
    draft: ReviewedDraft
    targetListId: string
    assigneeEmails: string[]
    /** What the draft was made of, such as a conversation. */
    sourceRef?: AssistantContext | null
    aiRequestLogId: string
  }) => RecordOf<'Task'>
>()

/** Writes the description of a task. Whoever has asked for it saves it, or does not. */
export const draftTaskDescription = read<
  (input: { task_id: string; prompt: string; language: Language }) => { description: string }
>({ isDirect: true })
