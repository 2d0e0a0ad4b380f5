import {
  type EntityReadOptions,
  entityRestClient,
  type FilterAnswer,
  type FilterOptions,
  type RequestOptions,
} from '#client/core/data/entityRestClient.ts'
import { workspaces } from '#client/core/data/workspaces.ts'
import type { Draft, Kind, Patch, RecordOf } from '#common/core/records.ts'
import { fits, inOrder, type SearchOf } from '#common/core/search.ts'

/**
 * The workspaces of a person lie in no workspace, and so have a road of their own. For the compiler the kind is still
 * open where it turns out to be this one.
 */
const ofWorkspace = <K extends Kind>(entity: K, answer: () => Promise<unknown>) =>
  entity === 'Workspace' ? (answer() as Promise<never>) : undefined

/** Who looks for the records of a workspace asks in that workspace. */
export const workspaceIn = (query: object = {}) =>
  'workspace_id' in query && typeof query.workspace_id === 'string' ? query.workspace_id : undefined

/** Reads and writes records wherever the server keeps them. */
export const entityClient = {
  list: <K extends Kind>(entity: K, limit?: number, options?: EntityReadOptions): Promise<RecordOf<K>[]> =>
    ofWorkspace(entity, () => workspaces.list(options)) ?? entityRestClient.list(entity, limit, options),

  filter: <K extends Kind, Options extends FilterOptions>(
    entity: K,
    query: SearchOf<K>['query'],
    sort: SearchOf<K>['sort'],
    limit?: number,
    options?: Options,
  ): Promise<FilterAnswer<K, Options>> =>
    ofWorkspace(entity, async () => {
      const rows = (await workspaces.list(options)).filter(row => fits(row, { query })).toSorted(inOrder({ sort }))
      return options?.includeSnapshot ? { rows, hasMore: false, next: null } : rows
    }) ??
    entityRestClient.filter(entity, query, sort, limit, {
      requestWorkspaceId: workspaceIn(query),
      ...options,
    } as Options),

  get: <K extends Kind>(entity: K, id: string, options?: EntityReadOptions): Promise<RecordOf<K>> =>
    ofWorkspace(entity, () => workspaces.get(id, options)) ?? entityRestClient.get(entity, id, options),

  create: <K extends Kind>(entity: K, record: Draft<K>, options?: RequestOptions): Promise<RecordOf<K>> =>
    ofWorkspace(entity, () => workspaces.create(record as { name: string }, options)) ??
    entityRestClient.create(entity, record, options),

  update: <K extends Kind>(entity: K, id: string, patch: Patch<K>, options?: RequestOptions): Promise<RecordOf<K>> =>
    ofWorkspace(entity, () => workspaces.update(id, patch, options)) ??
    entityRestClient.update(entity, id, patch, options),

  remove: entityRestClient.remove,
}
