import { z } from 'zod'
import { onOwn } from '#server/core/access.ts'

export const text = z.string().nullish()
export const instant = z.string().nullish()
export const number = z.number().int().optional()
export const numbers = z.array(z.number().int()).optional()
export const seen = z.array(z.object({ number: z.number().int(), at: z.string() })).optional()
export const email = z.string().trim().toLowerCase()
export const mode = z.enum(['all', 'mentions', 'none'])
export const postKind = z.enum(['UPDATE', 'ANNOUNCEMENT', 'NEWS'])
export const attachments = z.array(z.looseObject({})).max(10)
export const inChannel = onOwn('ChatChannel', 'channelId', 'VIEW')
/** Some only read what others write to each other. */
export const writesThere = onOwn('ChatChannel', 'channelId', 'COMMENT')

export const onMessage = onOwn('ChatMessage', 'messageId', 'VIEW')
