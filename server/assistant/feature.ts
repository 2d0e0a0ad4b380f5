import { z } from 'zod'
import { ACTION_CATEGORIES } from '#common/assistant/actionCategories.ts'
import * as functions from '#common/assistant/functions.ts'
import { languages } from '#common/core/text/language.ts'
import { aiTaskConfirm } from '#server/assistant/aiTaskConfirm.ts'
import { confirmLatestProposal, confirmProposal } from '#server/assistant/confirmProposal.ts'
import { openDescriptionWriter } from '#server/assistant/draftDescription.ts'
import { openAssistant, stopAssistant } from '#server/assistant/runAssistant.ts'
import { forPreview } from '#server/assistant/shared/forPreview.ts'
import { member, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { day, email, id, timeZone } from '#server/core/inputs.ts'

const text = z.string().max(100_000)
const instant = z.iso.datetime()
const context = z.object({
  type: z.enum(['workspace', 'chat', 'task', 'meeting', 'call', 'document', 'form']),
  id: id.nullable(),
})
const action = z.object({
  type: id,
  category: z.enum(ACTION_CATEGORIES),
  title: text,
  payload: z.record(z.string(), z.unknown()),
  seen: z.record(z.string(), z.unknown()).optional(),
  isUnasked: z.boolean().optional(),
})
const evidence = z.object({
  id,
  type: id,
  label: text,
  excerpt: text.optional(),
  recordId: id.optional(),
})
const media = z.object({
  id,
  fileName: text.optional(),
  mimeType: text.optional(),
  previewUrl: text,
  authorEmail: text,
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
      media: z.array(media).optional(),
      memoryChanges: z.array(z.looseObject({})).optional(),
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

  const preview = forPreview(f.settings)
  f.function(
    'runAssistant',
    {
      input: {
        workspace_id: id,
        id: id.optional(),
        session_id: id.optional(),
        instruction: z.string().trim().min(1).max(20_000),
        surface: z.enum(['text', 'voice']).optional(),
        context: context.optional(),
        language: z.enum(languages).optional(),
        time_zone: timeZone.optional(),
      },
      access: preview(member),
    },
    openAssistant(f.settings),
  )
  f.function('stopAssistant', { input: { id }, access: preview(on('AssistantMessage', 'id', 'VIEW')) }, stopAssistant)
  f.function(
    'deleteAssistantSession',
    { input: { session_id: id }, access: preview(on('AssistantSession', 'session_id', 'VIEW')) },
    async ({ session_id }, c) => {
      await c.asSystem.remove('AssistantSession', session_id)
      return {}
    },
  )

  f.function(
    'draftTaskDescription',
    {
      input: { task_id: id, prompt: z.string().trim().min(1).max(10_000), language: z.enum(languages) },
      access: preview(on('Task', 'task_id', 'EDIT')),
    },
    openDescriptionWriter(f.settings),
  )

  const isConfirmed = { confirm: z.literal(true) }
  f.function(
    'confirmProposal',
    { input: { ...isConfirmed, proposal_id: id }, access: preview(on('AssistantProposal', 'proposal_id', 'VIEW')) },
    confirmProposal,
  )
  f.function(
    'confirmLatestProposal',
    {
      input: {
        ...isConfirmed,
        workspace_id: id,
        proposal_id: id.nullish(),
        session_id: id.nullish(),
        confirmation_source: z.enum(['voice', 'text']),
        confirmation_text: z.string().max(1000),
      },
      access: preview(member),
    },
    confirmLatestProposal,
  )
  const title = z.string().trim().min(1).max(500)
  f.function(
    'aiTaskConfirm',
    {
      input: {
        workspaceId: id,
        draft: z.object({
          title,
          description: text,
          dueDate: z.union([z.literal(''), day]),
          priority: id.optional(),
          tags: z.array(z.string().trim().min(1).max(100)).max(50),
          checklist: z.array(z.object({ text: title })).max(100),
          subtasks: z.array(z.object({ title, dueDate: day.nullish() })).max(50),
          custom_fields_values: z.record(z.string(), z.unknown()).optional(),
        }),
        targetListId: id,
        assigneeEmails: z.array(email).max(50),
        sourceRef: context.nullish(),
        aiRequestLogId: id,
      },
      access: preview(on('AssistantProposal', 'aiRequestLogId', 'VIEW')),
    },
    aiTaskConfirm,
  )
})
