/*
 * Checks the stored forms of the vault and the keys around them: text under a password, names
 * under the vault key, items under a key of their own that is wrapped for a person, and the
 * recovery code on paper. Some tests go there and back, others fix the exact shape, since what was
 * stored has to open later.
 */
import { expect, test } from 'vitest'
import * as vault from '#client/vault/shared/vaultCrypto.ts'

const key = async () => vault.importRecoveryKey(vault.newVaultKeyBytes())

test('A password opens what it has encrypted, and another one does not', async () => {
  const params = vault.newVaultKdfParams()
  expect(params).toEqual({
    method: 'PBKDF2',
    hash: 'SHA-256',
    iterations: 600_000,
    salt: expect.stringMatching(/^[\w+/]{22}==$/),
  })
  const own = await vault.deriveVaultPassphraseKey('گذرواژهٔ من', params)
  const stored = await vault.encryptVaultText(own, 'Überraschung ۱۲۳')
  expect(Object.keys(JSON.parse(stored))).toEqual(['iv', 'cipher'])
  expect(JSON.parse(stored).iv).toHaveLength(16)
  // A new iv each time gives the same text another form, so stored forms do not show which texts
  // are equal.
  expect(await vault.encryptVaultText(own, 'Überraschung ۱۲۳')).not.toBe(stored)
  // Only the salt is given: the 600,000 rounds and SHA-256 then come from the defaults, so a
  // change of these would shut out whatever was stored without them.
  const again = await vault.deriveVaultPassphraseKey('گذرواژهٔ من', { salt: params.salt })
  expect(await vault.decryptVaultText(again, stored)).toBe('Überraschung ۱۲۳')
  const other = await vault.deriveVaultPassphraseKey('گذرواژهٔ او', params)
  await expect(vault.decryptVaultText(other, stored)).rejects.toMatchObject({ name: 'OperationError' })
})

// Stored files of years ago have to open: this one was made with another program.
test('The forms stay as they are', async () => {
  const params = { salt: 'AAECAwQFBgcICQoLDA0ODw==', iterations: 1000 }
  const own = await vault.deriveVaultPassphraseKey('correct horse', params)
  expect(await vault.decryptVaultText(own, SEALED_ELSEWHERE)).toBe('Bank')
})
const SEALED_ELSEWHERE = '{"iv":"AAECAwQFBgcICQoL","cipher":"F2j6ShbA8hD/M5OVUUCs6fpZo+I="}'

test('Names are encrypted with a tag, and readable ones stay readable', async () => {
  const own = vault.newVaultKeyBytes()
  const stored = await vault.encryptVaultMetadata(own, 'Router')
  expect(stored).toMatch(/^zk1\.[\w+/]{16}\.[\w+/]+=*$/)
  expect(await vault.decryptVaultMetadata(own, stored)).toBe('Router')
  expect(await vault.decryptVaultMetadata(own, 'Router')).toBe('Router')
  await expect(vault.decryptVaultMetadata(own, 'zk1..abcd')).rejects.toThrow('Invalid encrypted Vault metadata')
  await expect(vault.decryptVaultMetadata(vault.newVaultKeyBytes(), stored)).rejects.toMatchObject({
    name: 'OperationError',
  })
  await expect(vault.encryptVaultMetadata(null, 'Router')).rejects.toThrow('Vault is locked')
  // The tag with its dot decides alone. So `zk1.a` counts as encrypted, although the decryption
  // would refuse it for want of a third part.
  expect(['zk1', 'zk1.a', null].map(vault.isEncryptedVaultMetadata)).toEqual([false, true, false])
})

test('The key of an item opens only for whom it was wrapped', async () => {
  const [ana, ben] = await Promise.all([vault.generateVaultKeyPair(), vault.generateVaultKeyPair()])
  const itemKey = vault.newVaultKeyBytes()
  const { encryptedPayload, iv } = await vault.encryptItemPayload(itemKey, { title: 'Bank' })
  const envelope = await vault.wrapItemKeyForPublicKey(itemKey, ben.publicKeyBase64)
  const bens = await vault.importVaultPrivateKey(ben.privateKeyBase64)
  expect(await vault.publicKeyOf(bens)).toBe(ben.publicKeyBase64)
  const opened = await vault.unwrapItemKeyWithPrivateKey(envelope, bens)
  expect(await vault.decryptItemPayload(opened, encryptedPayload, iv)).toEqual({ title: 'Bank' })
  await expect(vault.unwrapItemKeyWithPrivateKey(envelope, ana.keyPair.privateKey)).rejects.toMatchObject({
    name: 'OperationError',
  })
})

test('A recovery key can be typed from paper', async () => {
  const { keyBytes, recoveryCode } = await vault.generateRecoveryKey()
  // 32 bytes of key and 4 of check make 288 bits, at five a letter 58 letters: 14 groups of four
  // and one of two.
  expect(recoveryCode).toMatch(/^RDR1(-[0-9A-Z]{4}){14}-[0-9A-Z]{2}$/)
  // Begins with the hyphen after the prefix. Letters are swapped in this part alone, since o for 0
  // and l for 1 are forgiven there and not in the prefix.
  const body = recoveryCode.slice(4)
  const typed = [
    recoveryCode,
    ` ${recoveryCode.toLowerCase().replaceAll('-', '  ')}\n`,
    recoveryCode.replaceAll('-', ''),
    `RDR1${body.replaceAll('0', 'o').replaceAll('1', 'l')}`,
  ]
  for (const text of typed) expect(await vault.parseRecoveryKey(text)).toEqual(keyBytes)

  const otherLetter = (at: number) =>
    recoveryCode.slice(0, at) + (recoveryCode[at] === 'A' ? 'B' : 'A') + recoveryCode.slice(at + 1)
  // The first letter changed breaks the check part. The last one carries three bits and two zeros
  // of filling; `A` is 01010, so its filling is not zero and it is refused before the check. One
  // letter more makes 59 instead of 58.
  const wrong = [otherLetter(5), otherLetter(recoveryCode.length - 1), `RDR2${body}`, `${recoveryCode}0`, '', null]
  for (const text of wrong) await expect(vault.parseRecoveryKey(text)).rejects.toThrow('Invalid recovery key')
  await expect(vault.importRecoveryKey(new Uint8Array(31))).rejects.toThrow('Invalid recovery key')
  const opening = await vault.importRecoveryKey(keyBytes)
  const bytes = vault.newVaultKeyBytes()
  const sealed = await vault.encryptVaultKeyBytes(opening, bytes)
  expect(await vault.decryptVaultKeyBytes(opening, sealed)).toEqual(bytes)
  await expect(vault.decryptVaultKeyBytes(await key(), sealed)).rejects.toMatchObject({ name: 'OperationError' })
})
