import { z } from 'zod'
import type { AssistantEvidence } from '#common/assistant/runs.ts'
import { cutIntoPieces, readTalk } from '#server/assistant/meetings/readTalk.ts'
import type { Narrowed } from '#server/assistant/narrowed.ts'
import { modelTool } from '#server/assistant/shared/models.ts'
import { wrongInput } from '#server/core/errors.ts'
import { id } from '#server/core/inputs.ts'

/** Lets the assistant answer from what people have said to each other. */
export const talkTool = (reads: Narrowed, see: (evidence: AssistantEvidence) => void) =>
  modelTool({
    name: 'read_call',
    description:
      'What people have said in a call, or in the last call of a meeting, as far as it was written down. Name one of them. A long talk comes in parts, the last part first.',
    input: { call_id: id.optional(), meeting_id: id.optional(), part: z.int().min(1).optional() },
    async run({ call_id, meeting_id, part }) {
      const query = call_id ? { id: call_id } : { scope_id: meeting_id }
      const [found] =
        call_id || meeting_id ? await reads.list('CallSession', { query, sort: '-created_date', limit: 1 }) : []
      if (!found) throw wrongInput('There is no such call.')
      const { call, lines } = await readTalk(reads, found.id)
      const pieces = cutIntoPieces(lines)
      const piece = pieces.at((part ?? pieces.length) - 1) ?? []
      for (const { id, speaker, text } of piece)
        see({ id, type: 'transcript', label: speaker, excerpt: text.slice(0, 300) })
      return {
        title: call.scope_label,
        began: call.created_date,
        is_over: call.status === 'ENDED',
        parts: pieces.length,
        part: part ?? pieces.length,
        lines: piece.map(({ id, speaker, text }) => ({ id, speaker, text })),
      }
    },
  })
