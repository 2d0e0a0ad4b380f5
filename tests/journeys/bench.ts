import { afterAll, beforeAll, expect, test } from 'vitest'
import { openBench, pieces } from '#tests/openBench.ts'

let bench: Awaited<ReturnType<typeof openBench>>
beforeAll(async () => {
  bench = await openBench({ isBrief: true })
})
afterAll(() => bench?.close())

test.each(Object.keys(pieces))('the bench can measure: %s', async name => {
  expect(await bench.run(name)).toBeGreaterThan(0)
})
