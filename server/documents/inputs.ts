import { z } from 'zod'
import { isDay } from '#common/core/days.ts'
import {
  DOCUMENT_FIELD_TYPES,
  DOCUMENT_PRIORITIES,
  DOCUMENT_STATUSES,
  MOST_FIELDS,
  MOST_TAGS,
} from '#common/documents/details.ts'
import type { DocumentDetails } from '#common/documents/documentNode.ts'
import { id } from '#server/core/inputs.ts'

const day = z.string().refine(text => !text || isDay(text), 'This is not a day.')
const valuesOf = <Value extends string>(list: readonly { value: Value }[]) => list.map(({ value }) => value)

/** All that an item says in its fields, as text. */
const LONGEST_VALUES = 50_000

export const documentDetails = {
  description: z.string().max(100_000),
  status: z.enum(valuesOf(DOCUMENT_STATUSES)),
  priority: z.enum(valuesOf(DOCUMENT_PRIORITIES)),
  tags: z
    .array(z.string().trim().min(1).max(60))
    .max(MOST_TAGS)
    .transform(tags => [...new Set(tags)]),
  startDate: day,
  dueDate: day,
  values: z
    .record(z.string().max(100), z.unknown())
    .refine(values => JSON.stringify(values).length <= LONGEST_VALUES, 'The fields hold too much.'),
} satisfies { [Field in keyof DocumentDetails]: z.ZodType<DocumentDetails[Field]> }

export const libraryFields = z
  .array(
    z.object({
      id,
      name: z.string().trim().min(1).max(150),
      field_type: z.enum(DOCUMENT_FIELD_TYPES),
      options: z.array(z.string().max(200)).max(200).optional(),
      is_required: z.boolean().optional(),
      config: z.looseObject({}).optional(),
      archived: z.boolean().optional(),
    }),
  )
  .max(MOST_FIELDS)
