import type { AxeResults, RunOptions } from 'axe-core'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { type Server, startServer } from '#tests/app.ts'
import { visit } from '#tests/journey.ts'

declare const axe: { run: (options: RunOptions) => Promise<AxeResults> }

let server: Server
beforeAll(async () => {
  server = await startServer({ KIT: '1' })
})
afterAll(() => server?.stop())

/** What keeps people with a screen reader, without a mouse or with weak eyes from using what the page shows now. */
async function faults(page: Page) {
  await page.waitForFunction(() =>
    document.getAnimations().every(animation => animation.effect?.getTiming().iterations === Infinity),
  )
  const { violations } = await page.evaluate(() => axe.run({ resultTypes: ['violations'] }))
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html, failureSummary }) => `${id}: ${html}\n${failureSummary}`))
}

test.each([
  ['en', 'light'],
  ['en', 'dark'],
  ['fa', 'light'],
  ['tr', 'dark'],
])('the kit has no serious fault of accessibility in %s, %s', async (language, theme) => {
  const page = await visit('/Kit', { language, theme }, server)
  await page.addScriptTag({ path: 'node_modules/axe-core/axe.min.js' })
  await page.getByRole('heading', { name: 'Layers' }).waitFor()
  expect(await faults(page)).toEqual([])
})
