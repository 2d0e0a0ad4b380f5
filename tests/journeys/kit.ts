import { afterAll, beforeAll, expect, test } from 'vitest'
import { findBarriers } from '#tests/accessibility.ts'
import { type Server, startServer } from '#tests/app.ts'
import { visit } from '#tests/journey.ts'

let server: Server
beforeAll(async () => {
  server = await startServer({ KIT: '1' })
})
afterAll(() => server?.stop())

test.each([
  ['en', 'light'],
  ['fa', 'dark'],
  ['tr', 'light'],
])('the kit has no serious fault of accessibility in %s, %s', async (language, theme) => {
  const page = await visit('/Kit', { person: 'ada', language, theme }, server)
  await page.getByRole('heading', { name: 'Layers' }).waitFor()
  expect(await findBarriers(page)).toEqual([])
})

test('with the keyboard alone a person picks from a menu, fills in a dialog and comes back to where they were', async () => {
  const page = await visit('/Kit', { person: 'ada', language: 'fa' }, server)
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key)
  }
  const isAt = (name: string) => expect.poll(() => page.evaluate(() => document.activeElement?.textContent)).toBe(name)

  await page.getByRole('button', { name: 'منو', exact: true }).focus()
  await press('Enter', 'ArrowDown')
  await isAt('انتقال به') // past the one that is switched off
  await press('ArrowLeft') // to where lines go on
  await page.getByRole('menuitem', { name: 'صف پشتیبانی' }).waitFor()
  await press('ArrowRight')
  await isAt('انتقال به')
  await press('ArrowDown')
  await isAt('دنبال کردن')
  await press('ArrowDown')
  await isAt('پنل کناری')
  await press('Enter')
  await isAt('منو')
  await press('Enter')
  await page.getByRole('menuitemradio', { name: 'پنل کناری', checked: true }).waitFor()
  await press('Escape')

  await page.getByRole('button', { name: 'نسخهٔ زمستان', exact: true }).focus()
  await press('Enter')
  await page.getByRole('dialog', { name: 'نام جدید لیست' }).waitFor()
  await press('Tab', 'Enter')
  await page.getByRole('option', { name: 'اپ بلیت', selected: true }).waitFor()
  await press('Escape') // closes the options, and leaves the dialog
  await page.locator('form [role=combobox]:focus').waitFor()
  await press('Shift+Tab')
  await page.keyboard.type('Spring')
  await press('Enter')
  await isAt('Spring')

  await page.getByRole('button', { name: '2025-12-15' }).focus()
  await press('Enter', 'ArrowLeft', 'PageDown', 'Home', 'Enter')
  await isAt('2025-12-20')

  await page.getByRole('tab', { name: 'نمای کلی' }).focus()
  await press('ArrowLeft')
  await page.getByRole('tab', { name: 'زیرتسک‌ها', selected: true }).waitFor()
})

test('with the keyboard alone a person renames a list, goes to the notice and takes it back', async () => {
  const page = await visit('/Kit', { person: 'ada', language: 'en' }, server)
  const list = page.getByRole('button', { name: 'Support queue', exact: true })
  await list.press('Enter')
  await page.getByRole('menuitem', { name: 'Rename' }).and(page.locator(':focus')).press('Enter')
  await page.getByRole('textbox', { name: 'New list name' }).and(page.locator(':focus')).waitFor()
  await page.keyboard.type('Night desk')
  await page.keyboard.press('Enter')
  await page.getByRole('region', { name: 'Notifications: F8' }).getByText('List renamed').waitFor()
  await page.getByRole('button', { name: 'Night desk' }).and(page.locator(':focus')).waitFor()
  await page.keyboard.press('F8')
  await page.keyboard.press('Enter')
  await list.and(page.locator(':focus')).waitFor()
})

test('with a mouse alone a person comes to tabs for which there is no room, and stays where they are', async () => {
  const page = await visit('/Kit', { person: 'ada', language: 'en', width: 320 }, server)
  const tabs = page.getByRole('tablist', { name: 'Task', exact: true })
  await tabs.scrollIntoViewIfNeeded()
  const { x, y, width, height } = (await tabs.boundingBox())!
  await page.mouse.click(x + width - 20, y + height - 5) // beside what the bar shows of where they are
  await expect.poll(() => tabs.evaluate(row => row.scrollLeft)).toBeGreaterThan(0)
  await tabs.getByRole('tab', { name: 'Overview', selected: true }).waitFor()
})

test('on a phone, going back closes what lies on top, and then leaves the page', async () => {
  const page = await visit('/nowhere', { person: 'ada', language: 'en', width: 390 }, server)
  await page.goto('/Kit')
  await page.getByRole('button', { name: 'Winter release', exact: true }).click()
  await page.getByRole('combobox', { name: 'Space' }).click()
  await page.getByRole('listbox').waitFor()
  await page.goBack()
  await page.getByRole('listbox').waitFor({ state: 'detached' })
  await page.getByRole('dialog', { name: 'New list name' }).waitFor()
  await page.goBack()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await page.getByRole('heading', { name: 'Layers' }).waitFor()
  await page.goBack()
  await page.waitForURL('/nowhere')
})

test('a person who needs larger text sees every word grow, also after a reload and on a narrow phone', async () => {
  const page = await visit('/Kit', { person: 'ada', width: 320 }, server)
  // The browser finds them at once, a locator after seconds.
  const sizes = () =>
    page.evaluate(() =>
      [...document.querySelectorAll('section :not(style):not(svg *):not(:has(> *))')]
        .filter(element => element.textContent || element instanceof HTMLInputElement)
        .map(element => parseFloat(getComputedStyle(element).fontSize)),
    )
  const isWhole = async () => {
    await page.getByRole('heading', { name: 'Waiting' }).waitFor()
    await page.locator('.recharts-surface').last().waitFor()
    await page.waitForLoadState('networkidle')
  }
  const choose = async (size: string) => {
    await page.getByRole('combobox', { name: 'Text size' }).click()
    await page.getByRole('option', { name: size, exact: true }).click()
  }
  await isWhole()
  await choose('Normal') // a try before this one may have left the largest
  const before = await sizes()
  await choose('Largest')
  await page.reload()
  await isWhole()
  await expect.poll(async () => (await sizes()).filter((size, at) => size < before[at]! * 1.3)).toEqual([])
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(320)
})

test('the look that a person chooses follows them to another browser', async () => {
  const page = await visit('/Kit', { person: 'bea' }, server)
  const choose = async (setting: string, choice: string) => {
    await page.getByRole('combobox', { name: setting }).click()
    await page.getByRole('option', { name: choice }).click()
  }
  await choose('Theme', 'Dark')
  await choose('Colours', 'Teal') // so that the next one is a change, whatever an earlier try left
  const saved = page.waitForResponse(response => !!response.request().postData()?.includes('blue'))
  await choose('Colours', 'Blue')
  await saved
  const other = await visit('/Kit', { person: 'bea', theme: 'light' }, server)
  await other.getByRole('combobox', { name: 'Colours' }).getByText('Blue').waitFor()
  expect(await other.evaluate(() => getComputedStyle(document.body).backgroundColor)).toBe('rgb(15, 16, 18)')
})
