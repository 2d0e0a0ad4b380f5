import { z } from 'zod'
import { ACTION_CATEGORIES } from '#common/assistant/actionCategories.ts'
import * as functions from '#common/assistant/functions.ts'
import { languages } from '#common/core/text/language.ts'
import { confirmProposal } from '#server/assistant/confirmProposal.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'

const id = z.string().min(1).max(200)
const text = z.string().max(100_000)
const instant = z.iso.datetime()
const context = z.object({
  type: z.enum(['workspace', 'chat', 'task', 'meeting', 'call', 'document', 'form', 'meeting_representative']),
  id: id.nullable(),
})
const action = z.object({
  type: id,
  category: z.enum(ACTION_CATEGORIES),
  title: text,
  payload: z.record(z.string(), z.unknown()),
})
const evidence = z.object({
  id,
  type: id,
  label: text,
  excerpt: text.optional(),
  recordId: id.optional(),
})

export default feature(functions, f => {
  f.record('AssistantSession', {
    home: 'person',
    write: 'SYSTEM',
    fields: { title: text, last_message_at: instant },
    skipsTrash: true,
  })
  f.record('AssistantMessage', {
    home: 'person',
    parent: 'AssistantSession',
    write: 'SYSTEM',
    fields: {
      assistant_session_id: id,
      role: z.enum(['user', 'assistant']),
      text,
      context: context.optional(),
      proposal_id: id.nullish(),
      actions: z.array(action.pick({ type: true, title: true })).optional(),
      evidence: z.array(evidence).optional(),
      media: z.array(z.looseObject({})).optional(),
      memoryChanges: z.array(z.looseObject({})).optional(),
      meetingAction: z.record(z.string(), z.unknown()).nullish(),
    },
    opensNoFiles: true,
    skipsTrash: true,
  })
  f.record('AssistantProposal', {
    home: 'person',
    parent: 'AssistantSession',
    write: 'SYSTEM',
    fields: {
      assistant_session_id: id.nullish(),
      status: z.enum(['PENDING', 'EXECUTING', 'COMPLETED', 'FAILED', 'EXPIRED', 'UNKNOWN']),
      actions: z.array(action),
      executionResult: z
        .object({
          completed: z.array(z.object({ type: id, title: text, record: z.looseObject({}).optional() })),
          problem: text.optional(),
        })
        .optional(),
      language: z.enum(languages),
      expires_at: instant,
    },
    opensNoFiles: true,
    skipsTrash: true,
  })

  f.function(
    'confirmProposal',
    { input: { proposal_id: id, confirm: z.literal(true) }, access: on('AssistantProposal', 'proposal_id', 'VIEW') },
    confirmProposal,
  )
})
