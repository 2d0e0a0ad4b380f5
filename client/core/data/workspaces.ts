import { deviceLists } from '#client/core/data/deviceLists.ts'
import { type EntityReadOptions, type RequestOptions, toCaching, toConfig } from '#client/core/data/entityRestClient.ts'
import { takeFirstWorkspaces } from '#client/core/data/firstWorkspaces.ts'
import { request } from '#client/core/http/httpClient.ts'
import { forgetReads, readKey, readThrough } from '#client/core/http/readThrough.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'
import type { getMemberDirectory, MemberDirectory } from '#common/people/functions.ts'
import type { TemplateChoice } from '#common/templates/functions.ts'
import type { OnboardingChoices } from '#common/templates/onboardingChoices.ts'

type Workspace = RecordOf<'Workspace'>

export interface NewWorkspace {
  name: string
  logo_url?: string
  client_request_id?: string
  /** What it is filled with: a built-in template, or what its owner has answered. */
  template?: TemplateChoice
  onboarding?: OnboardingChoices
}

const pathOf = (id: string) => `/workspaces/${encodeURIComponent(id)}`

const ask = <Answer>(path: string, options: EntityReadOptions, signal: AbortSignal) =>
  request<Answer>('GET', path, undefined, undefined, { ...toConfig(options), signal })

const toOwnCaching = (options: EntityReadOptions) => ({ ...toCaching('Workspace', options), workspaceScoped: false })

/** What was read in a workspace leaves the device once that is closed to the person, also if this happened while they were away. */
function forgetOthers(open: readonly Workspace[]) {
  const ids = new Set(open.map(({ id }) => id.toLowerCase()))
  const isClosed = (id = '') => !!id && !id.startsWith('__') && !ids.has(id.toLowerCase())
  const namedIn = (key: string) => key.matchAll(/"(?:workspace_id|requestWorkspaceId)":"([^"]+)"/g)
  void forgetReads(key => isClosed(key.split('::')[0]) || [...namedIn(key)].some(([, id]) => isClosed(id)))
  void deviceLists.forgetWorkspaces(isClosed)
}

/** What belongs to a person's workspaces, whichever of them they are in. */
export const workspaces = {
  list: (options: EntityReadOptions = {}) =>
    readThrough(
      'read:workspaces',
      async signal => {
        const open =
          (await takeFirstWorkspaces(signal, options.onKnown)) ??
          (await ask<Workspace[]>('/workspaces', options, signal))
        forgetOthers(open)
        return open
      },
      toOwnCaching(options),
    ),

  get: (id: string, options: EntityReadOptions = {}) =>
    readThrough(`read:workspace:${id}`, signal => ask<Workspace>(pathOf(id), options, signal), toOwnCaching(options)),

  /** The same `client_request_id` again answers the same workspace. */
  create: (workspace: NewWorkspace, options: RequestOptions = {}) =>
    request<Workspace>('POST', '/workspaces', workspace, options.mutationId, toConfig(options)),

  update: (id: string, patch: Patch<'Workspace'>, options: RequestOptions = {}) =>
    request<Workspace>('PATCH', pathOf(id), patch, options.mutationId, {
      ...toConfig(options),
      requestWorkspaceId: id,
    }),
}

/** What screens ask about one workspace, also about another than the active one. */
export const workspace = {
  /** Who is there, and as what. */
  getMemberDirectory(
    id: string,
    { includeInactive, ...options }: EntityReadOptions & { includeInactive?: boolean } = {},
  ) {
    const input: InputOf<typeof getMemberDirectory> = { workspace_id: id, include_inactive: includeInactive }
    const path = '/functions/getMemberDirectory'
    return readThrough(
      readKey('read:function', 'getMemberDirectory', input),
      async signal => {
        const config = { ...toConfig(options), signal }
        return (await request<{ data: MemberDirectory }>('POST', path, input, undefined, config)).data
      },
      { ...toCaching('User', options), workspaceScoped: false },
    )
  },
}
