import { z } from 'zod'

const place = z.number().int().min(0)

/** Where a part of a text stands in it. */
export const textPart = z.tuple([place, place, place])

/** Where words stand that a notification quotes. */
export const quoted = z.object({
  entity: z.enum([
    'ChatMessage',
    'Comment',
    'CrmConversation',
    'CrmCustomer',
    'CrmKnowledge',
    'CrmRecord',
    'CrmServiceAccount',
    'FormResponse',
    'RetrievedMessage',
    'Task',
  ]),
  id: z.string().max(500),
  part: textPart.nullish(),
})
