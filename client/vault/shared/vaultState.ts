import { keepErrorsSecret } from '#client/core/crashes/secrecy.ts'
import { createListeners } from '#client/core/createListeners.ts'
import type { createVaultReader } from '#client/vault/shared/createVaultReader.ts'
import type { openItemKeys } from '#client/vault/shared/itemKeys.ts'
import type { KeyBytes } from '#client/vault/shared/vaultCrypto.ts'
import type { VaultFolder, VaultItem, VaultProfile } from '#common/vault/vault.ts'

/** The keys of an open vault. They never leave this page. */
export interface VaultSession {
  /** The account. */
  userId: string
  privateKey: CryptoKey
  publicKey: string
  vaultKeyBytes: KeyBytes
}

/** What an item says, as only people who can open it know it. Its other fields depend on its type. */
export interface VaultPayload {
  title?: string
  tags?: string[]
  customFields?: unknown[]
  __vault_type?: string
  [field: string]: unknown
}

/** An item as the screens show it. */
export interface VaultItemRow extends VaultItem {
  folderName: string | null
  /** Empty if it can not be read. */
  payload: VaultPayload
  /** No key of this person opens it, or it is damaged. It stays where it is. */
  isUnreadable: boolean
  ownerName: string
  ownerEmail: string
  ownerAvatar?: string
}

export interface VaultState {
  /** Undefined: nobody has asked yet. Null: the person has no vault. */
  profile?: VaultProfile | null
  /** While the vault is open. */
  session?: VaultSession
  /** A recovery key that its owner has not confirmed yet: it is shown only now. */
  recovery?: { code: string; version: number }
  loadState: 'idle' | 'loading' | 'refreshing' | 'ready' | 'error'
  /** Why the last read failed. */
  error?: unknown
  /** With their readable names. */
  folders: VaultFolder[]
  items: VaultItemRow[]
}

const locked = { loadState: 'idle', error: undefined, folders: [], items: [], session: undefined } as const

let state: VaultState = { ...locked, folders: [], items: [] }
const listeners = createListeners()

/** The vault of the person at this page. It stays open while they move around in the application, and closes with the page. */
export const vaultState = {
  subscribe: listeners.subscribe,
  getSnapshot: () => state,
  show(change: Partial<VaultState>) {
    state = { ...state, ...change }
    keepErrorsSecret('open vault', !!state.session)
    listeners.tell()
  },
  /** Forgets all that was readable. */
  close() {
    vaultState.show({ ...locked, folders: [], items: [], recovery: undefined })
  },
}

/** Opens what the server has, while the vault is open. */
export const opened: {
  reader?: ReturnType<typeof createVaultReader>
  itemKeys?: Awaited<ReturnType<typeof openItemKeys>>
} = {}
