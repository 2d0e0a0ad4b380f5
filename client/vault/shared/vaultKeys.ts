import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { isNetworkError } from '#client/core/http/requestErrors.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { createVaultReader } from '#client/vault/shared/createVaultReader.ts'
import { openItemKeys } from '#client/vault/shared/itemKeys.ts'
import { lockWhenIdle } from '#client/vault/shared/lockWhenIdle.ts'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'
import {
  decryptVaultKeyBytes,
  decryptVaultText,
  deriveVaultPassphraseKey,
  encryptVaultKeyBytes,
  encryptVaultText,
  generateRecoveryKey,
  generateVaultKeyPair,
  importRecoveryKey,
  importVaultPrivateKey,
  type KeyBytes,
  newVaultKdfParams,
  newVaultKeyBytes,
  parseRecoveryKey,
  publicKeyOf,
} from '#client/vault/shared/vaultCrypto.ts'
import { refreshVault, forgetVaultItems } from '#client/vault/shared/vaultItems.ts'
import { opened, vaultState } from '#client/vault/shared/vaultState.ts'
import type { VaultPasswordCopy, VaultProfile, VaultRecoveryCopy } from '#common/vault/vault.ts'

declare global {
  interface WindowEventMap {
    /** The person has locked their vault. */
    'vault:locked': CustomEvent<null>
  }
}

/** The two secrets that open everything else. */
interface Secrets {
  vaultKeyBytes: KeyBytes
  /** PKCS #8, in Base64. */
  privateKeyText: string
}

let stopWatch = () => {}

/** What somebody who knows their recovery key has in hand until they have a new password. */
let recovered: Secrets | undefined

async function sealWithPassword(
  { vaultKeyBytes, privateKeyText }: Secrets,
  password: string,
): Promise<VaultPasswordCopy> {
  const kdfParams = newVaultKdfParams()
  const key = await deriveVaultPassphraseKey(password, kdfParams)
  const [wrappedVaultKey, encryptedPrivateKey] = await Promise.all([
    encryptVaultKeyBytes(key, vaultKeyBytes),
    encryptVaultText(key, privateKeyText),
  ])
  return { kdfParams, wrappedVaultKey, encryptedPrivateKey }
}

/** A new recovery key, with what it opens. */
async function sealWithRecoveryKey({ vaultKeyBytes, privateKeyText }: Secrets) {
  const { keyBytes, recoveryCode } = await generateRecoveryKey()
  const key = await importRecoveryKey(keyBytes)
  const [recoveryWrappedVaultKey, recoveryEncryptedPrivateKey] = await Promise.all([
    encryptVaultKeyBytes(key, vaultKeyBytes),
    encryptVaultText(key, privateKeyText),
  ])
  return { code: recoveryCode, copy: { recoveryWrappedVaultKey, recoveryEncryptedPrivateKey } }
}
type RecoveryKey = Awaited<ReturnType<typeof sealWithRecoveryKey>>

/**
 * A recovery key as the person has to keep it. Other devices add theirs meanwhile: whoever confirmed the version of one of these would end
 * their own. None where one is confirmed already.
 */
function toKeep({ recoveryEnabled, recoveryCopies }: VaultProfile, { code, copy }: RecoveryKey) {
  const isOwn = ({ recoveryWrappedVaultKey }: VaultRecoveryCopy) =>
    recoveryWrappedVaultKey === copy.recoveryWrappedVaultKey
  const stored = recoveryEnabled ? undefined : recoveryCopies.find(isOwn)
  return stored && { code, version: stored.recoveryKeyVersion }
}

async function openWithPassword(
  { kdfParams, wrappedVaultKey, encryptedPrivateKey }: VaultPasswordCopy,
  password: string,
): Promise<Secrets> {
  const key = await deriveVaultPassphraseKey(password, kdfParams)
  const [vaultKeyBytes, privateKeyText] = await Promise.all([
    decryptVaultKeyBytes(key, wrappedVaultKey),
    decryptVaultText(key, encryptedPrivateKey),
  ])
  return { vaultKeyBytes, privateKeyText }
}

/** Opens the vault with its keys, and reads it. Until a recovery key is confirmed, the person gets the one that was just `made`, or another. */
async function enter(known: VaultProfile, secrets: Secrets, made?: RecoveryKey) {
  let profile = known
  let recovery = made && toKeep(profile, made)
  if (!recovery && !profile.recoveryEnabled) {
    const next = await sealWithRecoveryKey(secrets)
    // Without an answer nobody sees this one, and the next time brings another.
    profile = (await vaultApi.enableRecovery(next.copy).catch(() => undefined)) ?? profile
    recovery = toKeep(profile, next)
  }
  const { vaultKeyBytes, privateKeyText } = secrets
  const privateKey = await importVaultPrivateKey(privateKeyText)
  const publicKey = await publicKeyOf(privateKey)
  if (profile.userId !== getAccountId()) return // they have signed out meanwhile
  const session = { userId: profile.userId, privateKey, publicKey, vaultKeyBytes }
  stopWatch()
  stopWatch = lockWhenIdle(closeVault)
  vaultState.show({ profile, session, recovery })
  const itemKeys = await openItemKeys()
  if (vaultState.getSnapshot().session !== session) return
  opened.reader?.dispose()
  opened.itemKeys = itemKeys
  opened.reader = createVaultReader(session, { unwrapItemKeyWithPrivateKey: itemKeys.unwrap })
  void vaultApi.recordUnlock().catch(() => {})
  await refreshVault(session).catch(() => {}) // the page shows why
}

/** Asks whether the person has a vault. */
export async function readVaultProfile() {
  const account = getAccountId()
  const profile = await vaultApi.getProfile()
  if (account === getAccountId()) vaultState.show({ profile })
  return profile
}

/**
 * Sends new keys. Where no answer came, or another device was faster, the server may have them all the same: then its profile has
 * their salt.
 */
async function store(keys: VaultPasswordCopy, send: () => Promise<VaultProfile>) {
  try {
    return await send()
  } catch (error) {
    const profile = await readVaultProfile().catch(() => undefined)
    if (profile?.kdfParams.salt === keys.kdfParams.salt) return profile
    throw error
  }
}

/** Makes a vault with its first keys, and opens it. */
export async function createVault(password: string) {
  const { publicKeyBase64, privateKeyBase64 } = await generateVaultKeyPair()
  const secrets = { vaultKeyBytes: newVaultKeyBytes(), privateKeyText: privateKeyBase64 }
  const [keys, made] = await Promise.all([sealWithPassword(secrets, password), sealWithRecoveryKey(secrets)])
  const profile = await store(keys, () => vaultApi.initProfile({ ...keys, ...made.copy, publicKey: publicKeyBase64 }))
  dispatchAppEvent('ririda:profile-updated', { user: { has_vault: true } })
  await enter(profile, secrets, made)
}

/** Opens the vault. The password may be a new one from another device, and then the old one opens nothing any more. */
export async function unlockVault(password: string) {
  const { profile: known } = vaultState.getSnapshot()
  const profile = await readVaultProfile().catch((error: unknown) => {
    if (known && isNetworkError(error)) return known
    throw error
  })
  if (!profile) return
  const secrets = await openWithPassword(profile, password).catch(() => {
    throw new Error('The master password is not right.')
  })
  await enter(profile, secrets)
}

/** The person has not confirmed it: so the next unlock brings another one. */
export const forgetRecoveryKey = () => vaultState.show({ recovery: undefined })

/** The person has kept the recovery key that they see. */
export async function confirmRecoveryKey() {
  const { recovery } = vaultState.getSnapshot()
  if (!recovery) return
  const profile = await vaultApi.confirmRecovery(recovery.version)
  vaultState.show({ profile, recovery: undefined })
}

/** The person has given up the recovery. */
export const forgetRecovery = () => {
  recovered = undefined
}

/** Looks whether a recovery key opens the vault. */
export async function verifyRecoveryKey(typed: string) {
  recovered = undefined
  const profile = await readVaultProfile()
  const key = await parseRecoveryKey(typed)
    .then(importRecoveryKey)
    .catch(() => undefined)
  for (const copy of (key && profile?.recoveryCopies) ?? [])
    try {
      recovered = {
        vaultKeyBytes: await decryptVaultKeyBytes(key!, copy.recoveryWrappedVaultKey),
        privateKeyText: await decryptVaultText(key!, copy.recoveryEncryptedPrivateKey),
      }
      return
    } catch {} // it belongs to another recovery key
  throw new Error('Invalid recovery key.')
}

/** Asks the administrators of the workspace for their approval, or finds what has come of that. */
export async function requestVaultRecovery() {
  const workspaceId = getActiveWorkspaceId()
  if (!workspaceId) throw new Error('Select a workspace first.')
  const request = await vaultApi.getRecoveryStatus().catch(() => null)
  const isOpen =
    request?.workspaceId === workspaceId &&
    ['PENDING', 'APPROVED'].includes(request.status) &&
    Date.parse(request.expiresAt) > Date.now()
  return isOpen ? request : vaultApi.requestRecovery(workspaceId)
}

/** Gives the vault a new password, and opens it. Everything in it stays readable. */
export async function completeVaultRecovery(requestId: string, password: string) {
  const secrets = recovered
  if (!secrets) throw new Error('Verify your recovery key again first.')
  const [keys, made] = await Promise.all([sealWithPassword(secrets, password), sealWithRecoveryKey(secrets)])
  const profile = await store(keys, () => vaultApi.completeRecovery({ ...keys, ...made.copy, requestId }))
  recovered = undefined
  await enter(profile, secrets, made)
}

/** Forgets every key, and all that was readable here. */
function closeVault() {
  forgetVaultItems()
  stopWatch()
  recovered = undefined
  opened.reader?.dispose()
  opened.reader = undefined
  opened.itemKeys = undefined
  vaultState.close()
}

/** Locks the vault, in the other tabs of this browser too. */
export const lockVault = () => dispatchAppEvent('vault:locked', null)
window.addEventListener('vault:locked', closeVault)

registerAccountCleanup(() => {
  closeVault()
  vaultState.show({ profile: undefined })
})
