import { createDialog } from '#client/ui/kit/createDialog.ts'

export interface DescriptionDraft {
  taskId: string
  /** What somebody has written already, from which the wish can start. */
  text?: string
  /** Gets what the assistant has written. Nothing is saved yet. */
  onDrafted: (text: string) => void
}

/** Asks what the description of a task is to say, and lets the assistant write it. */
export const openDescriptionDraft = createDialog<DescriptionDraft>(
  () => import('#client/assistant/conversation/DescriptionDraftDialog.tsx'),
)
