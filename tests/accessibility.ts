import { readFileSync } from 'node:fs'
import type { AxeResults, RunOptions } from 'axe-core'
import type { Page } from 'playwright-core'

declare const axe: { run: (options: RunOptions) => Promise<AxeResults> }

/** Our pages take no foreign script tag, so it comes in by the test. */
const script = readFileSync('node_modules/axe-core/axe.min.js', 'utf8')

/** These look at everything, and find nothing that is serious. */
const minor = [
  'aria-allowed-role',
  'empty-heading',
  'hidden-content',
  'landmark-unique',
  'presentation-role-conflict',
  'region',
]
const without = {
  ...Object.fromEntries(minor.map(rule => [rule, { enabled: false }])),
  'label-content-name-mismatch': { enabled: true }, // who speaks to the page says what they read
}

/**
 * What keeps people with a screen reader, without a mouse or with weak eyes from using what the page shows now. `rules`: only
 * what breaks these.
 */
export async function findBarriers(page: Page, rules?: string[]) {
  await page.waitForFunction(() =>
    document.getAnimations().every(animation => animation.effect?.getTiming().iterations === Infinity),
  )
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(script)
  const { violations } = await page.evaluate(
    options => axe.run({ resultTypes: ['violations'], preload: false, selectors: false, ...options }),
    rules ? { runOnly: rules } : { rules: without },
  )
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html, failureSummary }) => `${id}: ${html}\n${failureSummary}`))
}
