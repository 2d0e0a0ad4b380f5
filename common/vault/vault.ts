/**
 * What the server keeps of vaults. All that says something is encrypted on the devices (`client/vault/shared/vaultCrypto.ts`), and
 * nobody but the people themselves can open it.
 */

/** How far somebody gets with an item. */
export const vaultPermissions = ['VIEW', 'EDIT', 'MANAGE'] as const
export type VaultPermission = (typeof vaultPermissions)[number]

/** What an item is. Only those who can open it know. */
export const vaultItemTypes = ['ACCOUNT', 'CARD', 'SECURE_NOTE', 'PHONE_NUMBER'] as const
export type VaultItemType = (typeof vaultItemTypes)[number]

/** COMPANY: it belongs to a workspace, whose members can ask for it. */
export const vaultScopes = ['PERSONAL', 'COMPANY'] as const
export type VaultScope = (typeof vaultScopes)[number]

/** What stands where a readable title, type and tags could: the real ones are encrypted. */
export const vaultPlaceholders = { title: 'zk1', type: 'SECURE_NOTE', tags: [] as string[] } as const

export const vaultFolderColors = ['#22C55E', '#06B6D4', '#6366F1', '#F59E0B', '#EF4444', '#A855F7'] as const
export type VaultFolderColor = (typeof vaultFolderColors)[number]

interface KdfParams {
  method: 'PBKDF2'
  hash: 'SHA-256'
  iterations: number
  salt: string
}

/** The two secrets of a vault once more, encrypted under a recovery key. */
export interface VaultRecoveryCopy {
  recoveryWrappedVaultKey: string
  recoveryEncryptedPrivateKey: string
  recoveryKeyVersion: number
}
/** The server counts the versions. */
export type NewVaultRecoveryCopy = Omit<VaultRecoveryCopy, 'recoveryKeyVersion'>

/** The same two, encrypted under the master password. */
export interface VaultPasswordCopy {
  kdfParams: KdfParams
  wrappedVaultKey: string
  encryptedPrivateKey: string
}

export interface NewVaultProfile extends VaultPasswordCopy, NewVaultRecoveryCopy {
  publicKey: string
}

export interface VaultProfile extends VaultPasswordCopy {
  /** The account. */
  userId: string
  publicKey: string
  /** The person has confirmed that they have kept the newest recovery key. Until then each unlock gives them another one. */
  recoveryEnabled: boolean
  /** That of the newest recovery key, or 0. */
  recoveryKeyVersion: number
  /** What each recovery key that still works opens, the newest first. */
  recoveryCopies: VaultRecoveryCopy[]
}

export interface VaultFolder {
  id: string
  /** Encrypted. */
  name: string
  color: VaultFolderColor
}

export interface VaultPerson {
  id: string
  email: string
  full_name?: string
  avatar_url?: string
}

export interface VaultItem {
  id: string
  ownerId: string
  owner: VaultPerson
  title: string
  type: VaultItemType
  tags: string[]
  /** These two belong to whoever reads it. */
  folderId: string | null
  favorite: boolean
  scope: VaultScope
  workspaceId: string | null
  status: 'ACTIVE' | 'TRASHED'
  /** Null: the reader had it at the time that they have named, or it is too long for a list and has to be asked for. */
  encryptedPayload: string | null
  iv: string
  version: number
  /** The key of the item, for whoever reads it. */
  envelope: string
  permission: VaultPermission
  sharedWithMe: boolean
  sharedByMe: boolean
  shareCount: number
  createdAt: string
  updatedAt: string
}

interface ItemContent {
  encryptedPayload: string
  iv: string
  version: number
}
interface Placeholders {
  title: typeof vaultPlaceholders.title
  type: typeof vaultPlaceholders.type
  tags: readonly never[]
}

export interface NewVaultItem extends ItemContent, Placeholders {
  /** From the device: whoever sends it again, because no answer came, makes no second one. */
  id: string
  folderId?: string | null
  favorite: boolean
  ownerEnvelope: string
  scope: VaultScope
  workspaceId?: string | null
}

/** A new content comes whole, with the version that follows the one that it was made from. */
export type VaultItemChange = Partial<ItemContent & Placeholders> & {
  folderId?: string | null
  favorite?: boolean
  scope?: VaultScope
  workspaceId?: string | null
}

/** One person's access to an item. */
export interface VaultShare {
  id: string
  toUser: VaultPerson
  role: VaultPermission
  workspaceId: string
  expiresAt: string | null
}

export interface NewVaultShare {
  toUserEmail: string
  role: VaultPermission
  /** The key of the item, for this person. */
  envelope: string
  /** Through which workspace: it opens only while both belong there. */
  workspaceId?: string
  expiresAt?: string | null
}

export interface VaultAccessRequest {
  id: string
  status: 'PENDING' | 'APPROVED' | 'DECLINED'
  requestedRole: VaultPermission
  item: { id: string; title: string }
  requester: VaultPerson & { publicKey: string | null }
  createdAt: string
}

/** An item of a workspace, as its members see it who can not open it. */
export interface VaultCatalogEntry {
  id: string
  title: string
  type: VaultItemType
  owner: VaultPerson
  createdAt: string
  /** Whether the reader can open it already. */
  isOpen: boolean
  /** Whoever looked after it is gone, and nobody else can open it: no request would help. */
  isLost: boolean
  request: Pick<VaultAccessRequest, 'id' | 'status'> | null
}

export interface VaultRecoveryRequest {
  id: string
  workspaceId: string
  status: 'PENDING' | 'APPROVED' | 'CANCELLED' | 'EXPIRED' | 'COMPLETED'
  expiresAt: string
}

export const vaultActions = [
  'VAULT_UNLOCKED',
  'ITEM_CREATED',
  'ITEM_ACCESSED',
  'ITEM_UPDATED',
  'ITEM_TRASHED',
  'ITEM_RESTORED',
  'ITEM_DELETED',
  'ACCESS_REQUESTED',
  'ACCESS_APPROVED',
  'ACCESS_DECLINED',
  'ACCESS_GRANTED',
  'ACCESS_UPDATED',
  'ACCESS_REVOKED',
  'RECOVERY_KEY_CONFIRMED',
] as const
export type VaultAction = (typeof vaultActions)[number]

export interface VaultActivityEvent {
  id: string
  action: VaultAction
  ip_address?: string
  occurred_at: string
}
