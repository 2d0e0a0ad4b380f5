import { isAbortError, isUnclear, refusalStatus } from '#client/core/http/requestErrors.ts'
import { textIn } from '#client/vault/shared/copy.ts'
import type { Reading } from '#client/vault/shared/createVaultReader.ts'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'
import { encryptItemPayload, encryptVaultMetadata, wrapItemKeyForPublicKey } from '#client/vault/shared/vaultCrypto.ts'
import {
  opened,
  type VaultItemRow,
  type VaultPayload,
  type VaultSession,
  vaultState,
} from '#client/vault/shared/vaultState.ts'
import {
  type VaultFolder,
  type VaultItem,
  type VaultItemChange,
  type VaultItemType,
  vaultItemTypes,
  vaultPlaceholders,
  type VaultScope,
} from '#common/vault/vault.ts'

/** Rises with each read, each save and each lock: what an earlier read brings then counts no more. */
let generation = 0
const supersedeVaultReads = () => ++generation

const isItemType = (value: unknown): value is VaultItemType => vaultItemTypes.includes(value as VaultItemType)

function toRow(item: VaultItem, folders: VaultFolder[], payload: VaultPayload | undefined): VaultItemRow {
  const { __vault_type, title, tags } = payload ?? {}
  const isText = (value: unknown) => typeof value === 'string' // whoever shares an item may have written anything
  const { email, full_name, avatar_url } = item.owner
  return {
    ...item,
    type: isItemType(__vault_type) ? __vault_type : item.type,
    title: (isText(title) && title) || textIn()('Secure item'),
    tags: Array.isArray(tags) ? tags.filter(isText) : [],
    folderName: folders.find(({ id }) => id === item.folderId)?.name ?? null,
    payload: payload ?? {},
    isUnreadable: !payload,
    ownerName: full_name || email,
    ownerEmail: email,
    ownerAvatar: avatar_url,
  }
}

/** Reads what has changed since the last read, and takes the rest from there. */
async function readItems() {
  const known = new Map(vaultState.getSnapshot().items.map(item => [item.id, item]))
  const newest = [...known.values()].reduce((latest, { updatedAt }) => (updatedAt > latest ? updatedAt : latest), '')
  const whole: (VaultItem & { encryptedPayload: string })[] = []
  for (const item of await vaultApi.listItems(newest || undefined)) {
    const earlier = known.get(item.id)
    const encryptedPayload = item.encryptedPayload ?? (earlier?.iv === item.iv ? earlier.encryptedPayload : null)
    // One after the other: these are large.
    const content = encryptedPayload === null ? await vaultApi.getItemContent(item.id) : { encryptedPayload }
    whole.push({ ...item, ...content })
  }
  return whole
}

const valueOf = <Value>(reading: Reading<unknown, Value>) => ('value' in reading ? reading.value : undefined)

/** Reads the vault afresh, and opens what has changed in it. */
export async function refreshVault(session = vaultState.getSnapshot().session) {
  const { reader } = opened
  const own = supersedeVaultReads()
  if (!reader || !session) return
  const isCurrent = () => own === generation && vaultState.getSnapshot().session === session
  const { items: shown } = vaultState.getSnapshot()
  vaultState.show({ loadState: shown.length ? 'refreshing' : 'loading', error: undefined })
  try {
    const [storedFolders, storedItems] = await Promise.all([vaultApi.listFolders(), readItems()])
    if (!isCurrent()) return
    const [folderReadings, itemReadings] = await Promise.all([
      reader.readFolders(storedFolders, isCurrent),
      reader.readItems(storedItems, isCurrent),
    ])
    const folders = folderReadings.map(reading => ({
      ...reading.record,
      name: valueOf(reading) ?? textIn()('Unreadable folder'),
    }))
    const items = itemReadings.map(reading => toRow(reading.record, folders, valueOf(reading)))
    if (!isCurrent()) return
    vaultState.show({ folders, items, loadState: 'ready' })
    void opened.itemKeys?.keep(storedItems).catch(() => {}) // the next time takes longer then
  } catch (error) {
    if (!isCurrent() || isAbortError(error)) return
    vaultState.show({ loadState: 'error', error })
    throw error
  }
}

const refreshLater = () => void refreshVault().catch(() => {}) // the page shows why

function openSession() {
  const { session } = vaultState.getSnapshot()
  if (!session) throw new Error('Vault is locked')
  return session
}

/** The keys of the items in the open vault. */
export function keysOfItems() {
  if (!opened.itemKeys) throw new Error('Vault is locked')
  return opened.itemKeys
}

/** What an editor hands over. */
export interface VaultItemDraft {
  type: VaultItemType
  payload: VaultPayload
  scope?: VaultScope
  workspaceId?: string | null
}

interface SaveOptions {
  /** The row from which the editor began, for a change. It is refused (409) if somebody has saved another version since. */
  item?: VaultItemRow
  /** The same for each attempt to create one item: `crypto.randomUUID()`, when the editor opens. */
  id?: string
  /** Where a new one goes. */
  folderId?: string | null
}

const putRow = (row: VaultItemRow) => {
  supersedeVaultReads()
  const { items } = vaultState.getSnapshot()
  const isKnown = items.some(({ id }) => id === row.id)
  vaultState.show({
    items: isKnown ? items.map(item => (item.id === row.id ? row : item)) : [row, ...items],
    loadState: 'ready',
    error: undefined,
  })
}

/** Encrypts an item and stores it. Answers its row, or nothing where there is no title. */
export async function saveVaultItem(draft: VaultItemDraft, options: SaveOptions = {}) {
  if (!draft.payload.title?.trim()) return
  const session = openSession()
  const payload = { ...draft.payload, __vault_type: draft.type }
  const stored = await (options.item
    ? changeItem(session, draft, payload, options.item)
    : createItem(session, draft, payload, options))
  if (vaultState.getSnapshot().session !== session) return
  const row = toRow(stored, vaultState.getSnapshot().folders, payload)
  putRow(row)
  refreshLater()
  return row
}

async function createItem(
  { publicKey }: VaultSession,
  { scope = 'PERSONAL', workspaceId }: VaultItemDraft,
  payload: VaultPayload,
  { id = crypto.randomUUID(), folderId }: SaveOptions,
) {
  const itemKey = keysOfItems().make(id)
  const [content, ownerEnvelope] = await Promise.all([
    encryptItemPayload(itemKey, payload),
    wrapItemKeyForPublicKey(itemKey, publicKey),
  ])
  const place = { scope, workspaceId: scope === 'COMPANY' ? workspaceId : undefined, folderId, favorite: false }
  const created = await vaultApi.createItem({
    ...vaultPlaceholders,
    tags: [],
    id,
    ...place,
    ...content,
    version: 1,
    ownerEnvelope,
  })
  // Whatever else it says, the server names no key.
  return { ...created, ...content, envelope: ownerEnvelope }
}

async function changeItem(
  session: VaultSession,
  draft: VaultItemDraft,
  payload: VaultPayload,
  item: VaultItemRow,
): Promise<VaultItem> {
  const { privateKey, userId } = session
  const itemKey = await keysOfItems().keyOf(item, privateKey)
  const content = await encryptItemPayload(itemKey, payload)
  const scope = draft.scope ?? item.scope
  const workspaceId = scope === 'COMPANY' ? (draft.workspaceId ?? item.workspaceId) : null
  const place = item.ownerId === userId ? { scope, workspaceId } : {}
  const change = { ...vaultPlaceholders, tags: [], ...place, ...content, version: item.version + 1 }
  try {
    return { ...(await vaultApi.updateItem(item.id, change)), ...content, envelope: item.envelope }
  } catch (error) {
    if (isUnclear(error)) unanswered.set(item.id, JSON.stringify(payload))
    if (refusalStatus(error) !== 409) throw error
    const current = await readNewer(item)
    const isOwn = current && JSON.stringify(current.payload) === unanswered.get(item.id)
    unanswered.delete(item.id)
    if (isOwn) return changeItem(session, draft, payload, current)
    throw error
  }
}

/** What somebody else has made of an item. The news of that change may overtake a read, which then brings nothing. */
async function readNewer({ id, version }: VaultItemRow) {
  for (let turn = 0; turn < 3; turn++) {
    await refreshVault().catch(() => {}) // the page shows why
    const current = vaultState.getSnapshot().items.find(item => item.id === id)
    if (!current || current.version > version) return current
  }
}

/** What was sent for an item, and nobody knows whether it has arrived: it is no change of somebody else. */
const unanswered = new Map<string, string>()

/** The vault locks: nothing that is still under way shows anything any more. */
export function forgetVaultItems() {
  supersedeVaultReads()
  unanswered.clear()
}

/** Shows a change at once, and takes it back if the server refuses it. */
async function tryWith(
  change: Partial<Pick<ReturnType<typeof vaultState.getSnapshot>, 'items' | 'folders'>>,
  send: () => Promise<unknown>,
) {
  const session = openSession()
  supersedeVaultReads()
  vaultState.show(change)
  try {
    await send()
  } finally {
    // Also after a failure: nobody knows what else has changed.
    if (vaultState.getSnapshot().session === session) refreshLater()
  }
}

const withItem = (id: string, change: Partial<VaultItemRow>) => ({
  items: vaultState.getSnapshot().items.map(item => (item.id === id ? { ...item, ...change } : item)),
})

/** Marks an item, or moves it to a folder (null: to none). Both are the reader's own, also of what others share. */
export const arrangeVaultItem = (id: string, change: Pick<VaultItemChange, 'favorite' | 'folderId'>) =>
  tryWith(withItem(id, change), () => vaultApi.updateItem(id, change))

export const trashVaultItem = (id: string) => tryWith(withItem(id, { status: 'TRASHED' }), () => vaultApi.trashItem(id))
export const restoreVaultItem = (id: string) =>
  tryWith(withItem(id, { status: 'ACTIVE' }), () => vaultApi.restoreItem(id))

/** For good. Only its owner can do so, and only from the trash. */
export const deleteVaultItem = (id: string) =>
  tryWith({ items: vaultState.getSnapshot().items.filter(item => item.id !== id) }, () =>
    vaultApi.deleteItemPermanent(id),
  )

/** A new folder, or new looks of one that has an id. */
export async function saveVaultFolder({ id, name, color }: Omit<VaultFolder, 'id'> & { id?: string }) {
  const folder = { name: await encryptVaultMetadata(openSession().vaultKeyBytes, name), color }
  const { folders } = vaultState.getSnapshot()
  const shown = id ? folders.map(each => (each.id === id ? { id, name, color } : each)) : folders
  await tryWith({ folders: shown }, () => (id ? vaultApi.updateFolder(id, folder) : vaultApi.createFolder(folder)))
}

/** What lies in it stays, in no folder. */
export const deleteVaultFolder = (id: string) =>
  tryWith({ folders: vaultState.getSnapshot().folders.filter(folder => folder.id !== id) }, () =>
    vaultApi.deleteFolder(id),
  )
