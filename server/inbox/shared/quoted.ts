import { z } from 'zod'

/** Where words stand that a notification quotes. */
export const quoted = z.object({ entity: z.enum(['ChatMessage', 'Comment', 'Task']), id: z.string().max(500) })
