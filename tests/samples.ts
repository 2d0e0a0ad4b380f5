import { z } from 'zod'

interface Schema {
  type?: string
  format?: string
  const?: unknown
  /** From `.meta({ examples: ['UTC'] })`, for what no schema can say. */
  examples?: unknown[]
  enum?: unknown[]
  anyOf?: Schema[]
  items?: Schema | false
  /** Of a tuple. */
  prefixItems?: Schema[]
  minItems?: number
  minimum?: number
  exclusiveMinimum?: number
  properties?: Record<string, Schema>
  required?: string[]
}

const formats: Record<string, string> = {
  email: 'bea@example.com',
  'date-time': '2030-01-31T12:00:00Z',
  date: '2030-01-31',
  uuid: '0b0b2f9c-6f0c-4b60-8f0e-0d5a3a3b7c11',
  uri: 'https://example.com/',
  emoji: '👍',
}

/** A value that fits a schema, if one can be guessed, with no more in it than it must have. */
export function sampleOf(schema: z.ZodType) {
  // What a text must look like may stand before or after it is brought into its one form.
  const views = ['input', 'output'] as const
  const values = views.map(io => make(z.toJSONSchema(schema, { io, unrepresentable: 'any' }) as Schema))
  return values.find(value => schema.safeParse(value).success) ?? values[0]
}

function make(schema: Schema): unknown {
  if ('const' in schema) return schema.const
  if (schema.examples) return schema.examples[0]
  if (schema.enum) return schema.enum[0]
  if (schema.anyOf) return make(schema.anyOf[0]!)
  if (schema.type === 'string') return formats[schema.format ?? ''] ?? 'A sample'
  if (schema.type === 'number' || schema.type === 'integer') return (schema.minimum ?? schema.exclusiveMinimum ?? 0) + 1
  if (schema.type === 'boolean') return true
  if (schema.prefixItems) return schema.prefixItems.map(make)
  if (schema.type === 'array') return Array.from({ length: schema.minItems ?? 0 }, () => make(schema.items || {}))
  if (schema.type !== 'object') return null
  const { properties = {}, required = [] } = schema
  return Object.fromEntries(required.map(field => [field, make(properties[field] ?? {})]))
}
