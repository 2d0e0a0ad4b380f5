import { expect, test } from 'vitest'
import { openBench, pieces } from '#tests/openBench.ts'
import { sideBySide } from '#tests/sideBySide.ts'

const withBench = sideBySide(
  () => openBench({ isBrief: true }),
  bench => bench.close(),
)

test.concurrent.each(Object.keys(pieces))('the bench can measure: %s', async name => {
  expect(await withBench(bench => bench.run(name))).toBeGreaterThan(0)
})
