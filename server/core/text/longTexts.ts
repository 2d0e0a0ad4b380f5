import type { z } from 'zod'
import type { Queries } from '#server/core/database/database.ts'
import { textTooLong } from '#server/core/text/errors.ts'

const name = { most: 500, refusal: 'A name or title can have up to 500 characters.' }
const other = { most: 100_000, refusal: 'A text can have up to 100,000 characters.' }

const isName = (field: string) => /(^|_)(name|title)$|[a-z](Name|Title)$/.test(field)

/** A schema without "optional", "nullable" and the like. */
function bare(schema: z.ZodType | undefined): z.ZodType | undefined {
  const { innerType, in: before } = (schema?.def ?? {}) as { innerType?: z.ZodType; in?: z.ZodType }
  const inner = innerType ?? before
  return inner ? bare(inner) : schema
}

interface Long {
  text: string
  refusal: string
}

function findLong(value: unknown, field: string, known?: z.ZodType): Long[] {
  const isShort = typeof value === 'string' ? value.length <= name.most : !value || typeof value !== 'object'
  if (isShort) return []
  const schema = bare(known) as { maxLength?: number; element?: z.ZodType; shape?: z.ZodRawShape } | undefined
  if (typeof value === 'string') {
    const { most, refusal } = isName(field) ? name : other
    return value.length > most && !schema?.maxLength ? [{ text: value, refusal }] : []
  }
  if (Array.isArray(value)) return value.flatMap(each => findLong(each, field, schema?.element))
  return Object.entries(value as object).flatMap(([key, each]) =>
    findLong(each, key, schema?.shape?.[key] as z.ZodType | undefined),
  )
}

/**
 * Refuses names of more than 500 characters and other texts of more than 100,000, unless their schema has a limit of its own.
 * What one of the records holds already that the input names may stay as it is, and so may what `changed` holds.
 */
export async function refuseLongTexts({ query }: Queries, input: object, schema?: z.ZodType, changed?: string) {
  const long = findLong(input, '', schema)
  if (!long.length) return
  const ids = [changed, ...Object.values(input)].filter(value => typeof value === 'string' && value.length <= 100)
  const stored = await query<{ doc: object }>('select doc from record where id = any($1)', [ids])
  const refused = long.find(({ text }) => !holds(stored, text))
  if (refused) throw textTooLong(refused.refusal)
}

const holds = (value: unknown, text: string): boolean =>
  value === text || (!!value && typeof value === 'object' && Object.values(value).some(each => holds(each, text)))
