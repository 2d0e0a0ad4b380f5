/*
 * Checks incoming HTTP requests against zod schemas and hands them to a reading or a changing
 * context, which do the actual work. The same set of addresses is registered once for kinds named
 * in the address and once more for each kind with a resource. Lists and filters go through one
 * sending helper; creating and updating pass a check for long texts first. The schemas bound how
 * much a single request may ask for.
 */
import type { FastifyRequest } from 'fastify'
import { z } from 'zod'
import type { PageSearch, Search } from '#common/core/search.ts'
import type { Http } from '#server/core/door/http.ts'
import type { Context } from '#server/core/feature.ts'
import type { Kinds } from '#server/core/records/kinds.ts'
import type { Reader } from '#server/core/records/reader.ts'
import { refuseLongTexts } from '#server/core/text/longTexts.ts'

const value = z.union([z.string(), z.number(), z.boolean()])
/**
 * Coercion lets "50" from an address pass as 50. An empty text becomes 0 and is refused, as are
 * 2.5 and 10001.
 */
const limit = z.coerce.number().int().min(1).max(10_000)
const projection = z.string().optional()
/**
 * Loose, so that workspace_id passes too. Addresses without an id get the empty text.
 */
const params = z.looseObject({ kind: z.string().optional(), id: z.string().default('') })

// In an address everything is text: "5" may stand for the number, or for a text.
const typed = z
  .string()
  .transform(text => (/^(true|false|-?(0|[1-9]\d{0,14}))$/.test(text) ? [text, JSON.parse(text)] : text))
/**
 * Any other parameter becomes a condition on a field: "5" turns into ['5', 5], while "007" and
 * numbers of more than 15 digits stay text.
 */
const list = z.object({ limit: limit.default(10_000), sort: z.string().optional(), projection }).catchall(typed)
const one = z.object({ projection })
const past = z.object({ after: z.string().optional(), limit: limit.optional() })

/** What one field may be. */
const MOST_VALUES = 10_000

/** Of all conditions of a search together: each record may have to be held against each of them. */
const MOST_TEXTS = 1000

const condition = z.object({
  field: z.union([z.string(), z.array(z.string()).max(10)]),
  texts: z.array(z.string().max(1000)).max(500),
  isPart: z.boolean().optional(),
  isRange: z.boolean().optional(),
  isNot: z.boolean().optional(),
})
/**
 * The limit on texts counts across all conditions: two with 500 each pass, one more text is
 * refused. MOST_VALUES holds for each field by itself, and null may stand alone but not within a
 * list.
 */
const search = z.object({
  query: z.record(z.string(), z.union([value, z.array(value).max(MOST_VALUES), z.null()])).optional(),
  where: z
    .array(condition)
    .max(50)
    .refine(all => all.reduce((sum, { texts }) => sum + texts.length, 0) <= MOST_TEXTS, 'These are too many texts.')
    .optional(),
  text: z.string().max(1000).optional(),
  marks: z
    .array(z.object({ texts: z.array(z.string().max(500)).max(1000), isNot: z.boolean().optional() }))
    .max(10)
    .optional(),
  sort: z.string().optional(),
  order: z.union([z.enum(['count', 'missing last']), z.array(z.string().max(200)).max(1000)]).optional(),
  limit: limit.optional(),
  projection,
  includeSnapshot: z.boolean().optional(),
  planningCursor: z.string().nullish(),
  countBy: z.string().optional(),
})
const count = search.pick({ query: true, where: true, text: true, marks: true }).extend({ field: z.string() })
/**
 * Only the id is checked here; other fields pass through untouched.
 */
const draft = z.looseObject({ id: z.string().min(1).max(100).optional() })
const patch = z.looseObject({})

type Do<C> = <Result>(request: FastifyRequest, work: (c: C) => Promise<Result>) => Promise<Result>

/** Serves all records at /entities/<Kind>, and at /workspaces/<id>/<resource> those of the kinds that declare one. */
export function serveRecords(
  http: Http,
  kinds: Kinds,
  { reading, changing }: { reading: Do<Reader>; changing: Do<Context> },
) {
  serve('/api/entities/:kind')
  for (const { name, resource } of kinds.all()) if (resource) serve(`/api/workspaces/:workspace_id/${resource}`, name)

  function serve(address: string, only?: string) {
    // The kind is missing from the address only where `only` is given, so the assertion holds.
    const kindOf = (request: { params: { kind?: string } }) => only ?? request.params.kind!
    const baseOf = ({ headers }: FastifyRequest) => headers['x-base-revision']?.toString()

    // Check and work share one context, and the check comes first: if it throws, nothing of the
    // work has begun.
    const storing = <Result>(request: FastifyRequest, kind: string, work: (c: Context) => Promise<Result>) =>
      changing(request, async c => {
        await refuseLongTexts(c.queries, Object(request.body), kinds.get(kind).schema, Object(request.params).id)
        return work(c)
      })

    const send = (request: FastifyRequest, kind: string, wanted: PageSearch, isPage?: boolean) => {
      // Each further search opens a reading of its own instead of using the `c` that sends.
      const readMore = (more: Search) => reading(request, c => c.list(kind, more))
      return reading(request, c => c.send(kind, wanted, readMore, { isPage }))
    }

    // A HEAD would have all of a long list read for nobody.
    http.get(address, { schema: { params, querystring: list }, exposeHeadRoute: false }, (request, reply) => {
      // These three names are taken out first, so a field called "limit" can't be searched for
      // here, only through the filter address.
      const { limit, sort, projection, ...query } = request.query
      reply.type('application/json')
      return send(request, kindOf(request), { query, limit, sort, projection })
    })
    http.post(`${address}/filter`, { schema: { params, body: search } }, (request, reply) => {
      // Without includeSnapshot, the cursor and countBy are dropped.
      const { includeSnapshot, planningCursor: after, countBy, ...wanted } = request.body
      reply.type('application/json')
      return send(request, kindOf(request), includeSnapshot ? { ...wanted, after, countBy } : wanted, includeSnapshot)
    })
    http.post(`${address}/count`, { schema: { params, body: count } }, request => {
      const { field, ...wanted } = request.body
      return reading(request, c => c.count(kindOf(request), field, wanted))
    })
    http.get(`${address}/:id`, { schema: { params, querystring: one } }, request =>
      reading(request, c => c.get(kindOf(request), request.params.id, request.query)),
    )
    http.get(`${address}/:id/history`, { schema: { params, querystring: past } }, request =>
      reading(request, c => c.history(kindOf(request), request.params.id, request.query)),
    )
    http.post(address, { schema: { params, body: draft } }, request =>
      storing(request, kindOf(request), c => c.create(kindOf(request), request.body)),
    )
    http.patch(`${address}/:id`, { schema: { params, body: patch } }, request =>
      storing(request, kindOf(request), c =>
        c.update(kindOf(request), request.params.id, request.body, baseOf(request)),
      ),
    )
    http.delete(`${address}/:id`, { schema: { params } }, async (request, reply) => {
      // Awaited before the reply, so a removal that fails never answers 204.
      await changing(request, c => c.remove(kindOf(request), request.params.id, baseOf(request)))
      return reply.code(204).send()
    })
  }
}
