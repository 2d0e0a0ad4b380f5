import { expect, test } from 'vitest'
import { visit } from '#tests/journey.ts'

test('a page that breaks can be tried again, and one report without secrets reaches the server', async () => {
  const page = await visit('/nowhere', { person: 'ada' })
  const reports: { status: number; body: string }[] = []
  page.on('response', response => {
    if (!response.url().endsWith('/api/bug-reports')) return
    reports.push({ status: response.status(), body: response.request().postData() ?? '' })
  })
  const body = `export default () => { if (!window.isMended) throw new Error('x is undefined'); return 'All is well' }`
  await page.route('**/assets/**/Spaces-*.js', route => route.fulfill({ contentType: 'text/javascript', body }))
  await page.goto('/Spaces?token=very-secret#very-secret')
  await page.getByText('This page has stopped working.').waitFor()
  await expect.poll(() => reports).toHaveLength(1)
  const [{ status, body: report }] = reports as [(typeof reports)[0]]
  expect(status).toBe(200)
  expect(JSON.parse(report)).toMatchObject({
    source: 'page-error-boundary',
    errorMessage: 'x is undefined',
    page: '/Spaces?token=…',
    user: { email: 'ada@example.com' },
  })
  expect(report).not.toContain('very-secret')

  await page.getByRole('button', { name: 'Try again' }).click() // it breaks again, and that is known
  await page.getByText('This page has stopped working.').waitFor()
  await page.evaluate(() => Object.assign(window, { isMended: true }))
  await page.getByRole('button', { name: 'Try again' }).click()
  await page.getByText('All is well').waitFor()
  expect(reports).toHaveLength(1)
})
