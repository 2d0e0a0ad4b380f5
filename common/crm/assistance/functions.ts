import { read } from '#common/core/functions.ts'
import type { Language } from '#common/core/text/language.ts'
import type { AssistanceKind, AssistanceSource } from '#common/crm/assistance/assistance.ts'
import type { RecordStatus } from '#common/crm/records/recordLabels.ts'

export interface AssistanceScope {
  /** All that a model would read, word for word. */
  sources: { source: AssistanceSource; text: string }[]
  /** Stands for all of that, and for the record as it is now. */
  reviewHash: string
  /** Who gets it, and where. */
  service?: string
  region?: string
}

/** What a model says. Nobody has to follow it, and nothing of it is stored. */
export interface AssistanceProposal {
  /** A summary, the reason for a classification, or a message. */
  text?: string
  subject?: string
  status?: RecordStatus
  priority?: string
  actions?: { title: string; description?: string }[]
}

export interface AssistanceInput {
  record_id: string
  sources: AssistanceSource[]
}

export const reviewAssistance = read<(input: AssistanceInput) => AssistanceScope>({ isDirect: true })

/** It is refused if the sources have changed since somebody reviewed them, also while the model was thinking. */
export const askAssistance = read<
  (input: AssistanceInput & { kind: AssistanceKind; reviewHash: string; language: Language }) => AssistanceProposal
>({ isDirect: true })
