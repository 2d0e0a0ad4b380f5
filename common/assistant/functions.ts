import { read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Lets a proposal happen, once: whoever presses again gets what came of it. */
export const confirmProposal = read<(input: { proposal_id: string; confirm: true }) => RecordOf<'AssistantProposal'>>({
  isDirect: true,
})
