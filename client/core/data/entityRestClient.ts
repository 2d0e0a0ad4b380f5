import { request } from '#client/core/http/httpClient.ts'
import { readKey, readThrough } from '#client/core/http/readThrough.ts'
import type { HistorySearch, PastChange } from '#common/core/history.ts'
import type { Draft, Kind, Patch, RecordOf } from '#common/core/records.ts'
import type { Condition, Page, Search, SearchOf } from '#common/core/search.ts'

export interface RequestOptions {
  signal?: AbortSignal
  __timeoutMs?: number
  /** Another workspace than the active one. */
  requestWorkspaceId?: string
  /** The change that a write belongs to, so that this browser knows it again when the server tells of it. */
  mutationId?: string
  /** Comes from `useRequest`, for what must happen once. */
  __request?: { key: string; subject: string }
}

export interface EntityReadOptions extends RequestOptions {
  /** Asks the server even if the answer is known. */
  fresh?: boolean
  __fresh?: boolean
  /** Called when the answer is one from before. */
  onKnown?: () => void
  /** When the server can not be reached, an older answer is better than none, unless this is false. */
  staleIfError?: boolean
  /** A named set of fields, such as task_list. */
  projection?: string
}

export interface FilterOptions extends EntityReadOptions {
  /** Answers a page instead of a list. */
  includeSnapshot?: boolean
  /** What the page before gave as `next`. */
  planningCursor?: string | null
  /** The first page then says how many records hold each value of this field. */
  countBy?: string
  /** Words that stand somewhere in the records. */
  text?: string
  /** More conditions than the query can name. */
  where?: Condition[]
  /** What other records say of them. */
  marks?: Search['marks']
  /** What the sorting compares, if not just the values. */
  order?: Search['order']
}

export type FilterAnswer<K extends Kind, Options> = Options extends { includeSnapshot: true }
  ? Page<RecordOf<K>>
  : RecordOf<K>[]

/**
 * Without these the application can not draw its frame or first page, and they are few: their answers are served again for a moment, and
 * kept on the device for the next start. Of all other kinds every answer comes from the server.
 */
const keptKinds = ['Workspace', 'WorkspaceMembership', 'Role', 'Team', 'User', 'Space', 'Folder', 'List', 'SimpleView']
export const isKept = (entity: string) => keptKinds.includes(entity)

const pathOf = (entity: Kind, id?: string) =>
  ['/entities', encodeURIComponent(entity), ...(id === undefined ? [] : [encodeURIComponent(id)])].join('/')

/** What of the options steers the request itself. */
export const toConfig = ({ signal, __timeoutMs, requestWorkspaceId, __request }: RequestOptions) => ({
  signal,
  timeout: __timeoutMs,
  requestWorkspaceId,
  requestName: __request,
})

/** How the answers for a kind are shared and kept. */
export const toCaching = (entity: string, options: EntityReadOptions) => ({
  ttlMs: isKept(entity) ? 30_000 : 0,
  persistMs: isKept(entity) ? 7 * 24 * 3_600_000 : 0,
  forceFresh: options.fresh || options.__fresh,
  staleIfError: options.staleIfError !== false,
  onKnown: options.onKnown,
  signal: options.signal,
  workspaceScoped: !options.requestWorkspaceId,
})

function read<Answer>(
  operation: string,
  entity: Kind,
  what: object,
  options: EntityReadOptions,
  load: (config: ReturnType<typeof toConfig>) => Promise<Answer>,
) {
  const key = readKey(`read:entity:${operation}`, entity, { ...what, requestWorkspaceId: options.requestWorkspaceId })
  return readThrough(key, signal => load({ ...toConfig(options), signal }), toCaching(entity, options))
}

const toRows = (body: unknown) => (Array.isArray(body) ? body : [])

/** Reads and writes records where the server keeps them, and does nothing else. */
export const entityRestClient = {
  list: <K extends Kind>(entity: K, limit = 500, options: EntityReadOptions = {}): Promise<RecordOf<K>[]> =>
    read('list', entity, { limit }, options, async config =>
      toRows(await request('GET', pathOf(entity), undefined, undefined, { ...config, params: { limit } })),
    ),

  filter<K extends Kind, Options extends FilterOptions>(
    entity: K,
    query: SearchOf<K>['query'] = {},
    sort: SearchOf<K>['sort'] = '-created_date',
    limit = 500,
    options: Options = {} as Options,
  ) {
    const { projection, text, where, marks, order, countBy, includeSnapshot, planningCursor } = options
    const body = { query, where, marks, sort, order, limit, projection, text, countBy, includeSnapshot, planningCursor }
    return read('filter', entity, body, options, async config => {
      const answer = await request<Partial<Page> | unknown[]>(
        'POST',
        `${pathOf(entity)}/filter`,
        body,
        undefined,
        config,
      )
      if (!includeSnapshot) return toRows(answer)
      const page: Partial<Page<unknown>> = Array.isArray(answer) ? { rows: answer } : answer
      return { ...page, rows: toRows(page.rows), hasMore: page.hasMore !== false }
    }) as Promise<FilterAnswer<K, Options>>
  },

  get: <K extends Kind>(entity: K, id: string, options: EntityReadOptions = {}): Promise<RecordOf<K>> => {
    const { projection } = options
    return read('get', entity, { id, projection }, options, config =>
      request('GET', pathOf(entity, id), undefined, undefined, { ...config, params: { projection } }),
    )
  },

  /** What has become of a record, as `useHistory` shows it. */
  history: <K extends Kind>(entity: K, id: string, search: HistorySearch, options: RequestOptions = {}) =>
    request<Page<PastChange<K>>>('GET', `${pathOf(entity, id)}/history`, undefined, undefined, {
      ...toConfig(options),
      params: search,
    }),

  create: <K extends Kind>(entity: K, record: Draft<K>, options: RequestOptions = {}) =>
    request<RecordOf<K>>('POST', pathOf(entity), record, options.mutationId, toConfig(options)),

  update: <K extends Kind>(entity: K, id: string, patch: Patch<K>, options: RequestOptions = {}) =>
    request<RecordOf<K>>('PATCH', pathOf(entity, id), patch, options.mutationId, toConfig(options)),

  remove: (entity: Kind, id: string, options: RequestOptions = {}) =>
    request<void>('DELETE', pathOf(entity, id), undefined, options.mutationId, toConfig(options)),
}

/** All statuses of a workspace, from its spaces and lists too. */
export const readStatusCatalog = (workspaceId: string) =>
  readThrough(
    `read:entity:TaskStatus:catalog:${workspaceId}`,
    async signal =>
      toRows(
        await request('GET', `/entities/TaskStatus/catalog/${encodeURIComponent(workspaceId)}`, undefined, undefined, {
          signal,
        }),
      ),
    { ttlMs: 30_000 },
  )
