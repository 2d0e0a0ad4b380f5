import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { AssistantContext } from '#common/assistant/runs.ts'

/** A task that the assistant proposes. Every part of it may be missing. */
export interface AiTaskDraft {
  title?: string
  description?: string
  dueDate?: string
  priority?: string
  tags?: string[]
  assigneeHints?: string[]
  suggestedTargetListId?: string
  /** From 0 to 1, for each guess. */
  confidence?: Record<string, number>
  checklist?: { text: string }[]
  subtasks?: { title: string; dueDate?: string | null }[]
}

export interface AiDraftReview {
  workspaceId: string
  draft: AiTaskDraft
  /** The proposal that it belongs to. */
  aiRequestLogId: string
  /** What it was made of. */
  sourceRef?: AssistantContext
}

/** Shows a drafted task to be corrected, and makes it. */
export const openAiDraft = createDialog<AiDraftReview>(
  () => import('#client/assistant/conversation/AiDraftTaskModal.tsx'),
)
