import type {
  AssistantEvidence,
  AssistantMediaItem,
  AssistantProposal,
  AssistantRun,
  ProposedAction,
} from '#common/assistant/runs.ts'

/** One entry of a conversation with the assistant, as it is shown. */
export interface AssistantMessage {
  id: string
  role: 'user' | 'assistant'
  text: string
  proposal_id?: string | null
  /** As it was when it arrived. It may have gone on since. */
  proposal?: AssistantProposal | null
  actions?: Pick<ProposedAction, 'type' | 'title'>[]
  evidence?: AssistantEvidence[]
  media?: AssistantMediaItem[]
  /** Not empty if the answer has left something in the person's memory. */
  memoryChanges?: object[]
}

export function assistantMessageFromRun({
  run,
  result,
  proposal,
  memory_changes = [],
}: Partial<AssistantRun>): AssistantMessage {
  const { answer = '', actions = [], evidence = [], media = [] } = result ?? {}
  return {
    id: run?.id ?? `assistant-${Date.now()}`,
    role: 'assistant',
    text: answer,
    proposal: proposal ?? null,
    actions,
    evidence,
    media,
    memoryChanges: memory_changes,
  }
}

/** Of question and answer alike: the record of an answer is called after its question, and a run like the question itself. */
export const bareId = ({ id }: Pick<AssistantMessage, 'id'>) => id.replace(/:assistant$/, '')

/** What has just arrived takes the place of what was known of it, or comes last. */
export function mergeAssistantMessages(current: readonly AssistantMessage[], incoming: readonly AssistantMessage[]) {
  const merged = [...current]
  for (const message of incoming) {
    const at = merged.findIndex(known => known.role === message.role && bareId(known) === bareId(message))
    if (at < 0) merged.push(message)
    else merged[at] = { ...merged[at]!, ...message, id: merged[at]!.id }
  }
  return merged
}

const arabicScript = /(?=\p{L})[\u0600-\u06ff\u0750-\u077f\u08a0-\u08ff]/gu

/** An answer mixes names of all kinds into its sentences: most of its letters decide which way it runs. */
export const majorityScriptDirection = (text: string) =>
  (text.match(arabicScript)?.length ?? 0) > (text.match(/[a-z]/gi)?.length ?? 0) ? 'rtl' : 'ltr'
