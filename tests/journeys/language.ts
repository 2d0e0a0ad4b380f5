import { expect, test } from 'vitest'
import { visit } from '#tests/journey.ts'
import { password } from '#tests/people.ts'

test('people read their language, also when they are refused and on the next device', async () => {
  const page = await visit('/Spaces', { language: 'en' })
  const signIn = async (secret: string) => {
    await page.locator('[name=username]').fill('bea@example.com')
    await page.locator('[name=password]').fill(secret)
    await page.keyboard.press('Enter')
  }
  await signIn('wrong')
  await page.getByRole('alert').filter({ hasText: 'The email address or the password is wrong.' }).waitFor()
  await page.getByRole('button', { name: 'Türkçe' }).click()
  await page.getByRole('alert').filter({ hasText: 'E-posta adresi veya şifre yanlış.' }).waitFor()
  const saved = page.waitForResponse(/preferences$/)
  await signIn(password)
  await saved
  await page.getByRole('heading', { name: 'Alanlar' }).waitFor()

  const other = await visit('/Spaces', { person: 'bea' })
  await other.getByRole('heading', { name: 'Alanlar' }).waitFor()
  expect(await other.evaluate(() => document.documentElement.lang)).toBe('tr')
})
