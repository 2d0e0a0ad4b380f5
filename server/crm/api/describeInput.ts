import { z } from 'zod'

interface Schema {
  type?: string
  enum?: unknown[]
  const?: string | number | boolean | null
  anyOf?: Schema[]
  items?: Schema
  properties?: Record<string, Schema>
  required?: string[]
}

/** What stands in a field, in a few words. */
function describe(schema: Schema): unknown {
  const { type, enum: choices, const: only, anyOf, items, properties } = schema
  if (only !== undefined) return String(only)
  if (choices) return choices.join(' or ')
  if (anyOf) {
    const ways = anyOf.map(describe)
    return ways.every(way => typeof way === 'string') ? [...new Set(ways)].join(' or ') : ways[0]
  }
  if (type === 'array') return [describe(items ?? {})]
  if (properties) return describeFields(schema)
  return { string: 'text', integer: 'whole number', boolean: 'true or false' }[type ?? ''] ?? type ?? 'anything'
}

function describeFields({ properties = {}, required = [] }: Schema) {
  return Object.fromEntries(
    Object.entries(properties).map(([name, schema]) => {
      const said = describe(schema)
      return [name, typeof said === 'string' && !required.includes(name) ? `${said}, optional` : said]
    }),
  )
}

/** The body of a request, in which each field says what stands there: `{ "name": "text", "revision": "text, optional" }`. */
export const describeInput = (input: z.ZodType) =>
  describeFields(z.toJSONSchema(input, { io: 'input', unrepresentable: 'any' }) as Schema)
