import { z } from 'zod'
import {
  vaultFolderColors,
  vaultPermissions,
  type VaultPermission,
  type VaultScope,
  vaultScopes,
} from '#common/vault/vault.ts'
import { signedIn } from '#server/core/access.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden, idInUse, notFound, wrongInput } from '#server/core/errors.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { findPeople, findPerson } from '#server/core/reach/people.ts'
import { itemChanged, notInTrash, vaultFull } from '#server/vault/errors.ts'
import {
  arrangeItem,
  deleteFolder,
  deleteItem,
  insertFolder,
  insertItem,
  listFolders,
  listItems,
  listPending,
  listReaders,
  listShares,
  moveItem,
  noteEvent,
  readUsage,
  saveAccess,
  setItemStatus,
  takeItem,
  updateFolder,
  writeItem,
} from '#server/vault/queries.ts'
import { encryptedPayload, envelope, iv, metadata, MOST_MEGABYTES, placeholders } from '#server/vault/shapes.ts'
import { announce, announceItem, settleRequests } from '#server/vault/tell.ts'

const MOST_ITEMS = 10_000
const MOST_BYTES = 100 * 2 ** 20
const MOST_FOLDERS = 1000

const item = { id: z.uuid() }
const scope = z.enum(vaultScopes)
const workspaceId = id.nullish()
const folderId = id.nullish()
const folder = { name: metadata, color: z.enum(vaultFolderColors) }
const content = { encryptedPayload, iv, version: z.int().min(1) }

/** Whether one level allows all that another does. */
export const reaches = (role: VaultPermission, level: VaultPermission) =>
  vaultPermissions.indexOf(role) >= vaultPermissions.indexOf(level)

/** An item that the caller can open, and may do this with. */
export async function openItem(c: Changing, id: string, level: VaultPermission | 'OWNER') {
  const item = await takeItem(c.queries, id, c.caller.account)
  if (!item) throw notFound()
  const isOwner = item.owner === c.caller.account
  if (!isOwner && (level === 'OWNER' || !reaches(item.role, level))) throw forbidden()
  return item
}

export const note = (c: Changing, action: Parameters<typeof noteEvent>[2]) =>
  noteEvent(c.queries, c.caller.account, action, c.origin.address)

/** The workspace that an item belongs to, if it does: its owner has to be at home there. */
async function placeOf(c: Changing, scope: VaultScope, workspace: string | null | undefined) {
  if (scope === 'PERSONAL') return null
  if (!workspace) throw wrongInput('Choose the workspace of this item.')
  if (!(await findPerson(c.queries, c.caller.account, workspace))?.standing) throw notFound()
  return workspace
}

/** Who can open an item, and does not belong to this workspace: it closes to them if it goes there. */
async function findOutsiders({ queries }: Pick<Changing, 'queries'>, id: string, workspace: string | null) {
  if (!workspace) return []
  const people = (await listShares(queries, id)).map(({ toUser }) => toUser)
  const ids = people.map(({ id }) => id)
  const standings = await findPeople(queries, ids, workspace)
  return people.filter((_, at) => !standings[at]?.standing)
}

/** Room for this content of an item, beside all others. */
async function checkRoom(c: Changing, owner: string, id: string, { length }: string) {
  const { items, bytes } = await readUsage(c.queries, owner, id)
  if (items >= MOST_ITEMS || bytes + length > MOST_BYTES) throw vaultFull()
}

const read = async (c: Changing, id: string) => (await listItems(c.queries, c.caller.account, { id }))[0]

/** Folders and items, all of them encrypted. */
export function serveItems(f: Registry<Record<never, never>>) {
  f.path('GET /vault/folders', { input: {}, access: signedIn, changes: false }, (_, { queries, caller }) =>
    listFolders(queries, caller.account),
  )
  f.path('POST /vault/folders', { input: folder, access: signedIn, changes: true }, async (folder, c) => {
    const created = await insertFolder(c.queries, c.caller.account, folder, MOST_FOLDERS)
    if (!created) throw vaultFull()
    announce(c, [c.caller.email])
    return created
  })
  f.path(
    'PATCH /vault/folders/:id',
    { input: { id, name: folder.name.optional(), color: folder.color.optional() }, access: signedIn, changes: true },
    async ({ id, ...change }, c) => {
      const changed = await updateFolder(c.queries, c.caller.account, id, change)
      if (!changed) throw notFound()
      announce(c, [c.caller.email])
      return changed
    },
  )
  f.path('DELETE /vault/folders/:id', { input: { id }, access: signedIn, changes: true }, async ({ id }, c) => {
    await deleteFolder(c.queries, c.caller.account, id)
    announce(c, [c.caller.email])
    return {}
  })

  const { SITE_ICONS: address = null } = f.settings
  f.pageSource('img-src', address ? new URL(address).origin : undefined)
  f.path('GET /vault/site-icons', { input: {}, access: signedIn, changes: false }, () => ({ address }))

  f.path(
    'GET /vault/items',
    { input: { since: z.iso.datetime().optional() }, access: signedIn, changes: false },
    ({ since }, { queries, caller }) => listItems(queries, caller.account, { since }),
  )
  f.path(
    'GET /vault/items/:id/content',
    { input: item, access: signedIn, changes: false },
    async ({ id }, { queries, caller }) => {
      const [found] = await listItems(queries, caller.account, { id })
      if (!found) throw notFound()
      return { encryptedPayload: found.encryptedPayload, iv: found.iv }
    },
  )
  f.path('GET /vault/items/:id', { input: item, access: signedIn, changes: true }, async ({ id }, c) => {
    await openItem(c, id, 'VIEW')
    note(c, 'ITEM_ACCESSED')
    return read(c, id)
  })

  f.path(
    'GET /vault/items/:id/outsiders',
    { input: { ...item, workspaceId: id }, access: signedIn, changes: true },
    async ({ id, workspaceId }, c) => {
      await openItem(c, id, 'OWNER')
      return findOutsiders(c, id, workspaceId)
    },
  )

  f.path(
    'POST /vault/items',
    {
      input: {
        ...item,
        ...placeholders,
        ...content,
        version: z.literal(1),
        folderId,
        favorite: z.boolean(),
        ownerEnvelope: envelope,
        scope,
        workspaceId,
      },
      access: signedIn,
      changes: true,
      mostMegabytes: MOST_MEGABYTES + 1,
    },
    async ({ id, encryptedPayload, iv, ownerEnvelope, scope, workspaceId, folderId, favorite }, c) => {
      const { account } = c.caller
      const workspace = await placeOf(c, scope, workspaceId)
      await waitForTurn(c.queries, `vault of ${account}`)
      await checkRoom(c, account, id, encryptedPayload)
      const isNew = !(await takeItem(c.queries, id, account))
      if (!(await insertItem(c.queries, { id, owner: account, workspace, encryptedPayload, iv }))) throw idInUse()
      await saveAccess(c.queries, { item: id, account, envelope: ownerEnvelope, role: 'MANAGE', workspace })
      await arrangeItem(c.queries, account, id, { folderId, favorite })
      if (isNew) note(c, 'ITEM_CREATED')
      announce(c, [c.caller.email])
      return read(c, id)
    },
  )

  f.path(
    'PATCH /vault/items/:id',
    {
      input: {
        ...item,
        ...z.object({ ...placeholders, ...content }).partial().shape,
        folderId,
        favorite: z.boolean().optional(),
        scope: scope.optional(),
        workspaceId,
      },
      access: signedIn,
      changes: true,
      mostMegabytes: MOST_MEGABYTES + 1,
    },
    async ({ id, encryptedPayload, iv, version, folderId, favorite, scope, workspaceId }, c) => {
      const isContent = encryptedPayload !== undefined
      const before = await openItem(c, id, isContent ? 'EDIT' : scope ? 'OWNER' : 'VIEW')
      await arrangeItem(c.queries, c.caller.account, id, { folderId, favorite })
      if (scope) {
        const workspace = await placeOf(c, scope, workspaceId)
        if (workspace !== before.workspace) {
          if (before.owner !== c.caller.account) throw forbidden()
          const outsiders = await findOutsiders(c, id, workspace)
          const [accounts, emails] = [outsiders.map(({ id }) => id), outsiders.map(({ email }) => email)]
          await settleRequests(c, await listPending(c.queries, { item: id }))
          await moveItem(c.queries, id, workspace, accounts)
          announce(c, emails)
        }
      }
      if (isContent) {
        if (!iv || !version) throw wrongInput('A new content comes with its version.')
        if (version !== before.version + 1) throw itemChanged()
        await checkRoom(c, before.owner, id, encryptedPayload)
        await writeItem(c.queries, id, { encryptedPayload, iv, version })
        note(c, 'ITEM_UPDATED')
      }
      if (isContent || scope) await announceItem(c, id)
      else announce(c, [c.caller.email])
      return read(c, id)
    },
  )

  f.path('DELETE /vault/items/:id', { input: item, access: signedIn, changes: true }, async ({ id }, c) => {
    await openItem(c, id, 'EDIT')
    await setItemStatus(c.queries, id, 'TRASHED')
    note(c, 'ITEM_TRASHED')
    await announceItem(c, id)
    return {}
  })
  f.path('POST /vault/items/:id/restore', { input: item, access: signedIn, changes: true }, async ({ id }, c) => {
    await openItem(c, id, 'EDIT')
    await setItemStatus(c.queries, id, 'ACTIVE')
    note(c, 'ITEM_RESTORED')
    await announceItem(c, id)
    return {}
  })
  f.path('DELETE /vault/items/:id/permanent', { input: item, access: signedIn, changes: true }, async ({ id }, c) => {
    const { status } = await openItem(c, id, 'OWNER')
    if (status !== 'TRASHED') throw notInTrash()
    const readers = await listReaders(c.queries, id)
    await settleRequests(c, await listPending(c.queries, { item: id }))
    await deleteItem(c.queries, id)
    note(c, 'ITEM_DELETED')
    announce(c, readers)
    return {}
  })
}
