import { afterAll, beforeAll, expect, test } from 'vitest'
import { type Server, startServer } from '#tests/app.ts'
import { visit } from '#tests/journey.ts'

let server: Server
beforeAll(async () => {
  server = await startServer({ KIT: '1' })
})
afterAll(() => server?.stop())

test('a person uploads a file, sees how far it is, opens it after a reload, and nobody else does', async () => {
  const page = await visit('/Kit', { person: 'ada' }, server)
  let arrive = () => {}
  const arrived = new Promise<void>(resolve => (arrive = resolve))
  await page.route('**/api/uploads', async route => {
    await arrived
    await route.continue()
  })
  const buffer = Buffer.from('<script>alert(1)</script> Brot für Jörg')
  await page.locator('input[type=file]').setInputFiles({ name: 'bread.html', mimeType: 'text/html', buffer })
  await page.getByRole('progressbar', { name: 'bread.html' }).waitFor()
  const answer = page.waitForResponse('**/api/uploads')
  arrive()
  const { file_url } = await (await answer).json()

  await page.getByRole('button', { name: 'Download' }).waitFor()
  await page.reload()
  const [view] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('button', { name: 'Open', exact: true }).last().click(),
  ])
  await view.getByText('Brot für Jörg').waitFor() // as its source: no page that acts for its reader
  expect(view.url()).toMatch(/^blob:/)
  await view.close()

  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Download' }).click(),
  ])
  expect(download.suggestedFilename()).toBe('bread.html')

  const statusFor = async (person: string) =>
    (await fetch(server.address + file_url, { headers: { authorization: `Bearer ${person}` } })).status
  expect([await statusFor('ada'), await statusFor('una')]).toEqual([200, 404])
})
