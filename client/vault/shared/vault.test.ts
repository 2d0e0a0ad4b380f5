/*
 * Runs the vault code of the client against a small server in memory. The transport of
 * `httpClient` is replaced: it notes path and body in `heard`, lets `answer` read or change
 * `stored` and `known`, and hands back a copy or an error. A test can set `lost` to have one
 * answer fail after the server has acted, with `atLoss` run in between. Before each test the vault
 * is locked, its shown profile dropped and a new vault made, because `vaultState` outlives a
 * single test.
 */
import { afterAll, beforeEach, expect, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import type { PreparedRequest } from '#client/core/http/sendByBrowser.ts'
import { rememberSessionUser } from '#client/core/session/sessionUser.ts'
import { openItemKeys } from '#client/vault/shared/itemKeys.ts'
import {
  encryptItemPayload,
  generateVaultKeyPair,
  newVaultKeyBytes,
  wrapItemKeyForPublicKey,
} from '#client/vault/shared/vaultCrypto.ts'
import { keepVaultDraft, readVaultDraft } from '#client/vault/shared/vaultDrafts.ts'
import { refreshVault, saveVaultFolder, saveVaultItem } from '#client/vault/shared/vaultItems.ts'
import { confirmRecoveryKey, createVault, lockVault, unlockVault } from '#client/vault/shared/vaultKeys.ts'
import { vaultState } from '#client/vault/shared/vaultState.ts'
import { wrapItemKeyFor } from '#client/vault/shared/wrapItemKeyFor.ts'
import type { Account } from '#common/account/session.ts'

const { transport } = httpClient
afterAll(() => {
  httpClient.transport = transport
})

type Row = Record<string, unknown> & { id: string }
/** What the server keeps, and all that it has heard. */
let stored: { profile: Record<string, unknown> | null; folders: Row[]; items: Row[] }
let heard: string
/** The next answer to this does not arrive. */
let lost = ''
/** What happens meanwhile. */
let atLoss = () => {}

/** What the devices tell each other of the keys of people. */
let known: { knownKeys?: string }
const copyOf = ({ recoveryWrappedVaultKey }: Record<string, unknown>, recoveryKeyVersion: number) => ({
  recoveryWrappedVaultKey,
  recoveryKeyVersion,
})

/** As much of the server as these tests need. */
function answer(method: string, path: string, body: Record<string, unknown>): unknown {
  const { items, folders } = stored
  const item = items.find(({ id }) => path.endsWith(id))
  if (path === '/vault/profile/init')
    return (stored.profile = { ...body, userId: 'ada', recoveryEnabled: false, recoveryCopies: [copyOf(body, 1)] })
  if (path.endsWith('/recovery/enable')) {
    const { recoveryCopies } = stored.profile as { recoveryCopies: object[] }
    // Newest first, and numbered by how many there are: after copy 1 of `init`, the next is 2 and
    // stands before it.
    recoveryCopies.unshift(copyOf(body, recoveryCopies.length + 1))
    return stored.profile
  }
  if (path.endsWith('/known-keys')) return Object.assign(known, body)
  if (path.endsWith('/confirm')) return (stored.profile = { ...stored.profile, recoveryEnabled: true })
  if (path === '/vault/profile') return stored.profile
  if (path === '/vault/folders') return method === 'GET' ? folders : folders.push({ ...body, id: `f${folders.length}` })
  if (path === '/vault/items' && method === 'GET') return items
  if (path === '/vault/items') {
    const { ownerEnvelope: envelope, ...rest } = body
    const owner = { email: 'ada@example.com', full_name: 'Ada' }
    items.push({ ...rest, envelope, owner, ownerId: 'ada', updatedAt: new Date().toISOString() } as unknown as Row)
    return items.at(-1)
  }
  if (!item) return {}
  // With version 1 stored, only 2 is taken. Two changes made from the same row both bring 2; the
  // second then meets a stored 2, where 3 is due, and the transport turns this 409 into a refusal.
  if (body.version !== Number(item.version) + 1) return 409
  return Object.assign(item, body)
}

beforeEach(async () => {
  rememberSessionUser({ id: 'ada', email: 'ada@example.com' } as Account)
  stored = { profile: null, folders: [], items: [] }
  heard = ''
  known = {}
  httpClient.transport = async (config: PreparedRequest) => {
    const path = config.url!
    heard += `${path} ${String(config.data)}\n`
    // The copy keeps the client from holding the rows of `stored` themselves, which
    // `Object.assign` changes later. The server has acted by now, even if the answer is lost
    // below.
    const data = structuredClone(answer(config.method!, path, config.data ? JSON.parse(config.data) : {}))
    const isLost = lost && `${config.method} ${path}`.startsWith(lost)
    if (isLost) {
      lost = ''
      atLoss()
    }
    if (isLost) throw new RequestError('Network Error', 'ERR_NETWORK', config)
    if (data !== 409) return { status: 200, data }
    throw new RequestError('Refused', 'ERR', config, { status: 409, data: {} })
  }
  lockVault()
  vaultState.show({ profile: undefined })
  await createVault(password)
  await confirmRecoveryKey()
})

const password = 'quiet harbour lamp seven'
const bank = { type: 'ACCOUNT' as const, payload: { title: 'Bank', password: 'blue-42-quay' } }
const rows = () => vaultState.getSnapshot().items
const titles = () => rows().map(({ title }) => title)

test('the server and the device keep an item, and neither can read it', async () => {
  await saveVaultItem(bank)
  await saveVaultFolder({ name: 'Harbour', color: '#22C55E' })
  await keepVaultDraft('new', { title: 'Router' })
  await refreshVault()
  lockVault()
  expect(vaultState.getSnapshot()).toMatchObject({ items: [], folders: [], session: undefined })
  await expect(unlockVault('something else entirely')).rejects.toThrow('The master password is not right.')
  await unlockVault(password)
  expect(rows()).toMatchObject([{ title: 'Bank', type: 'ACCOUNT', payload: { password: 'blue-42-quay' } }])
  expect(vaultState.getSnapshot().folders).toMatchObject([{ name: 'Harbour' }])
  expect(await readVaultDraft('new')).toEqual({ title: 'Router' })
  for (const kept of [heard, JSON.stringify(localStorage), JSON.stringify(stored)])
    expect(kept).not.toMatch(/Bank|blue-42|Harbour|Router|quiet harbour/)
})

test('a vault whose making nobody confirmed shows its own recovery key, whatever another device has added meanwhile', async () => {
  lockVault()
  stored.profile = null
  vaultState.show({ profile: undefined })
  lost = 'POST /vault/profile/init'
  // The copies are then 2 and 1, in this order. The recovery key that this device made belongs to
  // 1, so whoever takes the first of the list gets the wrong version.
  atLoss = () => answer('POST', '/vault/profile/recovery/enable', { recoveryWrappedVaultKey: 'theirs' })
  await createVault(password)
  expect(vaultState.getSnapshot().recovery).toMatchObject({ version: 1 })
})

test('an old master password opens nothing any more, also in a page that has read the vault before', async () => {
  // This profile is from before the new password and still takes the old one. `unlockHere` shows
  // it again, as in a page that read it earlier: the old password fails there only because a newer
  // profile is asked for first.
  const { profile } = vaultState.getSnapshot()
  await createVault('new harbour lamp seven')
  lockVault()
  const unlockHere = (password: string) => {
    vaultState.show({ profile })
    return unlockVault(password)
  }
  await expect(unlockHere(password)).rejects.toThrow('The master password is not right.')
  await unlockHere('new harbour lamp seven')
  expect(vaultState.getSnapshot().session).toBeDefined()
  lockVault()
  // Without a connection nobody knows better.
  lost = 'GET /vault/profile'
  await unlockHere(password)
  expect(vaultState.getSnapshot().session).toBeDefined()
})

test('a vault that is still opening when its owner signs out stays closed for the next person', async () => {
  lockVault()
  const opening = unlockVault(password)
  // Unlocking was not awaited above, so the person changes while it is under way. It then ends
  // without an error and without a session.
  rememberSessionUser({ id: 'bea', email: 'bea@example.com' } as Account)
  await opening
  expect(vaultState.getSnapshot().session).toBeUndefined()
})

test('whoever saves too late is told, sees the other version, and can save on top of it', async () => {
  const row = (await saveVaultItem(bank))!
  // `row` stays as it was before this save, so the next one made from it brings a version that is
  // already taken.
  const other = await saveVaultItem({ ...bank, payload: { title: 'Bank', password: 'theirs' } }, { item: row })
  const own = { ...bank, payload: { title: 'Bank', password: 'mine' } }
  await expect(saveVaultItem(own, { item: row })).rejects.toMatchObject({ response: { status: 409 } })
  // Nothing here calls `refreshVault`: the refused save itself has brought the other version into
  // the state.
  expect(rows()).toMatchObject([{ version: other!.version, payload: { password: 'theirs' } }])
  await saveVaultItem(own, { item: rows()[0] })
  expect(rows()).toMatchObject([{ payload: { password: 'mine' } }])
})

test('a change whose answer was lost is no change of somebody else', async () => {
  const row = (await saveVaultItem(bank))!
  const change = (title: string) => saveVaultItem({ ...bank, payload: { title } }, { item: row })
  lost = 'PATCH'
  await expect(change('Bank 2')).rejects.toThrow('Network Error')
  // The server holds `Bank 2` under the next version already, though the client saw an error. The
  // same old `row` has to do here, since the change in between was its own.
  await change('Bank 3')
  expect(titles()).toEqual(['Bank 3'])
  // That was theirs.
  await expect(change('Bank 4')).rejects.toMatchObject({ response: { status: 409 } })
})

test('what can not be read stands there as such, and hides nothing else', async () => {
  await saveVaultItem(bank)
  await saveVaultFolder({ name: 'Harbour', color: '#22C55E' })
  // Its envelope is that of the first item, so the key opens; only the content fails, because it
  // was sealed with another iv.
  stored.items.push({ ...stored.items[0]!, id: 'damaged', iv: 'AAAAAAAAAAAAAAAA' })
  // With its tag and three parts the name passes as encrypted and fails only at the decryption;
  // without the tag it would be taken for readable text.
  stored.folders.push({ id: 'broken', name: 'zk1.AAAAAAAAAAAAAAAA.AAAA', color: '#22C55E' })
  await refreshVault()
  expect(rows().map(({ title, isUnreadable }) => [title, isUnreadable])).toEqual([
    ['Bank', false],
    ['Secure item', true],
  ])
  expect(vaultState.getSnapshot().folders.map(({ name }) => name)).toEqual(['Harbour', 'Unreadable folder'])
})

test('somebody’s key that has changed is used only when the person says so', async () => {
  const row = (await saveVaultItem(bank))!
  const keys = await Promise.all([generateVaultKeyPair(), generateVaultKeyPair()])
  const [first, second] = keys.map(({ publicKeyBase64: publicKey }) => ({ email: 'Bea@example.com', publicKey }))
  const never = () => Promise.reject(new Error('Nobody was to be asked'))
  // An RSA envelope of 2048 bits has 256 bytes, which are 344 letters in base64. `never` rejects,
  // so both calls also show that nobody was asked.
  expect(await wrapItemKeyFor(first!, row, never)).toHaveLength(344)
  expect(await wrapItemKeyFor(first!, row, never)).toHaveLength(344)
  expect(await wrapItemKeyFor(second!, row, async () => false)).toBeUndefined()
  expect(await wrapItemKeyFor(second!, row, async () => true)).toHaveLength(344)
})

test('another device knows the keys of people, too, and the server can say nothing about them', async () => {
  const row = (await saveVaultItem(bank))!
  const keys = await Promise.all([generateVaultKeyPair(), generateVaultKeyPair()])
  const [first, second] = keys.map(({ publicKeyBase64: publicKey }) => ({ email: 'bea@example.com', publicKey }))
  await wrapItemKeyFor(first!, row, async () => false)
  expect(heard).not.toContain(first!.publicKey)
  // Takes away what this device has stored, so it is what `known` brings back that tells that the
  // second key is another one.
  localStorage.clear()
  expect(await wrapItemKeyFor(second!, row, async () => false)).toBeUndefined()
  // Readable JSON in the place of the encrypted form, naming the second key as the known one. It
  // is refused although the person would say yes.
  known.knownKeys = JSON.stringify({ 'bea@example.com': second!.publicKey })
  await expect(wrapItemKeyFor(second!, row, async () => true)).rejects.toThrow('Invalid')
})

test('the device remembers the key of a new item, whatever the server says of it', async () => {
  const keys = await openItemKeys()
  const made = keys.make('new')
  // Gets no item at all, and still the next `openItemKeys` gives the same key under this name
  // instead of a new one.
  await keys.keep([])
  expect((await openItemKeys()).make('new')).toEqual(made)
})

test('nothing is written or shared with a key that the server has put in the place of the item’s own', async () => {
  await saveVaultItem(bank)
  await refreshVault()
  lockVault()
  await unlockVault(password)
  const own = newVaultKeyBytes()
  const { publicKey } = vaultState.getSnapshot().session!
  // The public key is enough to make an envelope, so this item decrypts without an error. Only
  // what the device remembers of the item's first key tells the two apart.
  Object.assign(stored.items[0]!, {
    ...(await encryptItemPayload(own, { title: 'Bank' })),
    envelope: await wrapItemKeyForPublicKey(own, publicKey),
  })
  await refreshVault()
  const [row] = rows()
  // The first save has sent an `encryptedPayload` too, so the check at the end counts from here.
  heard = ''
  await expect(saveVaultItem(bank, { item: row })).rejects.toThrow('another key')
  await expect(wrapItemKeyFor({ email: 'bea@example.com', publicKey }, row!, async () => true)).rejects.toThrow(
    'another key',
  )
  expect(heard).not.toContain('encryptedPayload')
})
