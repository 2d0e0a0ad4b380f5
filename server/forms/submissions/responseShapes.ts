import { z } from 'zod'
import type { ResponseCorrespondence } from '#common/forms/records.ts'
import type { Shape } from '#server/core/records/rules.ts'

const text = z.string().max(500)

export const formAnswers = z.record(z.string(), z.unknown())

export const correspondence = z.object({
  kind: z.literal('LETTER'),
  direction: z.enum(['INCOMING', 'OUTGOING', 'INTERNAL']),
  priority: z.enum(['NORMAL', 'URGENT', 'IMMEDIATE']),
  classification: z.enum(['NORMAL', 'CONFIDENTIAL', 'SECRET']),
  relation: z.enum(['NONE', 'REPLY', 'FOLLOW_UP', 'RELATED']),
  subject: text,
  sender: text,
  recipient: text,
  document_date: text,
  external_reference: text,
  related_reference: text,
  archive_code: text,
} satisfies Shape<ResponseCorrespondence>)
