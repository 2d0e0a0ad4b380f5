import { z } from 'zod'

/** A part of a long list, for the words of a search. */
export const listPart = { text: z.string().max(200).optional(), after: z.string().nullish() }
