import { request } from '#client/core/http/httpClient.ts'
import type {
  NewVaultItem,
  NewVaultProfile,
  NewVaultRecoveryCopy,
  NewVaultShare,
  VaultAccessRequest,
  VaultActivityEvent,
  VaultCatalogEntry,
  VaultFolder,
  VaultItem,
  VaultItemChange,
  VaultPasswordCopy,
  VaultPermission,
  VaultPerson,
  VaultProfile,
  VaultRecoveryRequest,
  VaultShare,
} from '#common/vault/vault.ts'

const get = <Answer>(path: string, params?: object) =>
  request<Answer>('GET', `/vault/${path}`, undefined, undefined, { params })
const post = <Answer = unknown>(path: string, input: object = {}) => request<Answer>('POST', `/vault/${path}`, input)
const patch = <Answer>(path: string, input: object) => request<Answer>('PATCH', `/vault/${path}`, input)
const remove = (path: string) => request('DELETE', `/vault/${path}`)

const memberPath = (workspaceId: string, membershipId: string) =>
  `/workspaces/${encodeURIComponent(workspaceId)}/members/${encodeURIComponent(membershipId)}`

/** What the server does for vaults. It hears nothing but encrypted forms: `client/vault/shared/vaultCrypto.ts` makes them. */
export const vaultApi = {
  /** Null: the person has no vault yet. */
  getProfile: async () => (await get<VaultProfile | ''>('profile')) || null,
  initProfile: (profile: NewVaultProfile) => post<VaultProfile>('profile/init', profile),
  recordUnlock: () => post('profile/unlock-event'),
  getActivity: () => get<VaultActivityEvent[]>('profile/activity'),
  enableRecovery: (copy: NewVaultRecoveryCopy) => post<VaultProfile>('profile/recovery/enable', copy),
  /** The person has kept the recovery key of this version. From now on no other one works. */
  confirmRecovery: (recoveryKeyVersion: number) =>
    post<VaultProfile>('profile/recovery/confirm', { recoveryKeyVersion }),
  /** The public keys of people whom the person has shared something with, as `wrapItemKeyFor` encrypts them. */
  getKnownKeys: async () => (await get<{ knownKeys: string | null }>('profile/known-keys')).knownKeys,
  keepKnownKeys: (knownKeys: string) => post('profile/known-keys', { knownKeys }),
  requestRecovery: (workspaceId: string) => post<VaultRecoveryRequest>('profile/recovery/request', { workspaceId }),
  getRecoveryStatus: async () => (await get<VaultRecoveryRequest | ''>('profile/recovery/status')) || null,
  completeRecovery: (input: VaultPasswordCopy & NewVaultRecoveryCopy & { requestId: string }) =>
    post<VaultProfile>('profile/recovery/complete', input),
  getPublicKeyByEmail: (email: string) => get<{ publicKey: string }>('profile/public-key', { email }),
  getShareableByEmails: (emails: string[]) =>
    post<{ email: string; hasVaultProfile: boolean }[]>('profile/shareable', { emails }),
  /** How many company items nobody else can open: than the person, or than a member of a workspace, or all who have these roles. */
  countOnlyMine: async () => (await get<{ count: number }>('profile/only-mine')).count,
  async countOnlyTheirs(workspaceId: string, whose: { id: string } | { role_id: string[] }) {
    const path = `/workspaces/${encodeURIComponent(workspaceId)}/vault-items`
    return (await request<{ count: number }>('POST', path, { whose })).count
  },
  /** Lets a member choose a new master password. They need their recovery key, too. */
  approveMemberVaultRecovery: (workspaceId: string, membershipId: string) =>
    request('POST', `${memberPath(workspaceId, membershipId)}/vault-recovery`),

  listFolders: () => get<VaultFolder[]>('folders'),
  createFolder: (folder: Omit<VaultFolder, 'id'>) => post<VaultFolder>('folders', folder),
  updateFolder: (id: string, change: Partial<Omit<VaultFolder, 'id'>>) => patch<VaultFolder>(`folders/${id}`, change),
  deleteFolder: (id: string) => remove(`folders/${id}`),

  /** Who has the icons of websites, or null: then nobody is asked. */
  getSiteIcons: async () => (await get<{ address: string | null }>('site-icons')).address,

  /** What has not changed since this instant comes without its content, and so does what would make the answer too long. */
  listItems: (since?: string) => get<VaultItem[]>('items', { since }),
  getItemContent: (id: string) => get<{ encryptedPayload: string; iv: string }>(`items/${id}/content`),
  /** Is noted as an opening of the item. */
  getItem: (id: string) => get<VaultItem>(`items/${id}`),
  createItem: (item: NewVaultItem) => post<VaultItem>('items', item),
  updateItem: (id: string, change: VaultItemChange) => patch<VaultItem>(`items/${id}`, change),
  trashItem: (id: string) => remove(`items/${id}`),
  restoreItem: (id: string) => post(`items/${id}/restore`),
  deleteItemPermanent: (id: string) => remove(`items/${id}/permanent`),

  /** Who loses the item if it goes to the company vault of this workspace. */
  listOutsiders: (itemId: string, workspaceId: string) =>
    get<VaultPerson[]>(`items/${itemId}/outsiders`, { workspaceId }),
  listShares: (itemId: string) => get<VaultShare[]>(`items/${itemId}/shares`),
  shareItem: (itemId: string, share: NewVaultShare) => post(`items/${itemId}/share`, share),
  updateShare: (itemId: string, id: string, change: { role?: VaultPermission; expiresAt?: string | null }) =>
    patch<VaultShare>(`items/${itemId}/shares/${id}`, change),
  revokeShare: (itemId: string, id: string) => remove(`items/${itemId}/shares/${id}`),

  accessCatalog: (workspaceId: string) => get<VaultCatalogEntry[]>('access-requests/catalog', { workspaceId }),
  incomingAccessRequests: () => get<VaultAccessRequest[]>('access-requests/incoming'),
  outgoingAccessRequests: () => get<VaultAccessRequest[]>('access-requests/outgoing'),
  requestItemAccess: (itemId: string, input: { role?: VaultPermission } = {}) =>
    post(`access-requests/items/${itemId}`, input),
  approveAccessRequest: (id: string, input: { role: VaultPermission; envelope: string }) =>
    post(`access-requests/${id}/approve`, input),
  declineAccessRequest: (id: string) => post(`access-requests/${id}/decline`),
}
