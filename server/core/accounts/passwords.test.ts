import { expect, test } from 'vitest'
import { hashPassword, isPassword } from '#server/core/accounts/passwords.ts'

test('whoever tries their password again and again keeps nobody else from signing in', async () => {
  const hashOf = (salt: string) => `scrypt$1024$8$1$${salt}$AAAA`
  const tried: string[] = []
  const tryOut = async (salt: string) => {
    await isPassword('Wrong-1', hashOf(salt))
    tried.push(salt)
  }
  await Promise.all([...Array<string>(50).fill('EveEve=='), 'BeaBea=='].map(tryOut))
  expect(tried.indexOf('BeaBea==')).toBeLessThan(10)
})

test('whoever sets passwords again and again keeps nobody else from registering', async () => {
  const set: string[] = []
  const setFor = (person: string) => hashPassword('Better-1', person).then(() => set.push(person))
  await Promise.all(['eve', 'eve', 'eve', 'bea'].map(setFor))
  expect(set.indexOf('bea')).toBeLessThan(2)
})
