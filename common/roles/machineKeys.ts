import { hasPermission } from '#common/access/permissions.ts'
import type { Standing } from '#common/access/standing.ts'

/** What a key can open. Whoever adds a path below `/workspace-api/v1/`, or lets programs call a function, asks for one of these there. */
export const API_KEY_SCOPES = ['automations:events', 'crm.accounting:ingest', 'crm:read', 'crm:write'] as const
export type ApiKeyScope = (typeof API_KEY_SCOPES)[number]

/** The key of a company's directory, which keeps the list of people. */
export const DIRECTORY_SCOPE = 'scim'

/** Without which nobody's keys open this. */
const permissionFor = (scope: string) =>
  scope === DIRECTORY_SCOPE ? 'members.manage' : scope.startsWith('crm') ? 'crm.access' : undefined

/**
 * Whether a key still opens all that it is for: programs work in the name of whoever has made it, with the rights of today. Those of guests open
 * nothing.
 */
export const opensAll = (scopes: readonly string[], maker: Pick<Standing, 'standing' | 'permissions'> | undefined) =>
  !!maker?.standing && scopes.map(permissionFor).every(key => !key || hasPermission(maker.permissions, key))

/** A key as its owners see it. Its token is shown once, when it is made. */
export interface MachineKey {
  id: string
  name: string
  scopes: string[]
  created_by: string
  /**
   * Who has made it is the owner of the workspace, is that no longer, or may not even do what it opens, as to use the CRM. If they were removed,
   * the key has ended.
   */
  maker: 'owner' | 'member' | 'shut' | 'gone'
  created_date: string
  expires_at: string | null
  last_used_at: string | null
}

/** Where the people of a company show who they are. */
export interface IdentityProvider {
  issuer: string
  client_id: string
}

export interface MachineAction {
  workspace_id: string
  action:
    | 'overview'
    | 'list'
    | 'create'
    | 'revoke'
    | 'create_scim_token'
    | 'revoke_scim_token'
    | 'save_identity_provider'
    | 'remove_identity_provider'
  /** Of a new key. */
  name?: string
  scopes?: ApiKeyScope[]
  /** When it ends, or an empty text. */
  expiresAt?: string
  /** The key behind which a list goes on. */
  after?: string
  /** Which key is revoked. */
  key_id?: string
  /** The identity provider. Without a secret it keeps the one that it has. */
  issuer?: string
  client_id?: string
  client_secret?: string
}

export interface MachineAnswer {
  /** Of a new key: nobody can read it again. */
  token?: string
  keys?: MachineKey[]
  nextCursor?: string
  /** The token with which a directory keeps the list of people, if there is one. */
  scim?: MachineKey | null
  provider?: IdentityProvider | null
}

/** These leave everything as it is. */
export const isReadAction = ({ action }: Pick<MachineAction, 'action'>) => action === 'overview' || action === 'list'
