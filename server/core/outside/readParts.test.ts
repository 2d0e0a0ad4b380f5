import { performance } from 'node:perf_hooks'
import { expect, test } from 'vitest'
import { readParts } from '#server/core/outside/readParts.ts'

test('others go on while long answers of strangers are read, however many of these come at once', async () => {
  const answer = async function* () {
    yield Buffer.from(`<multistatus>${'<x/>'.repeat(30_000)}<response><href>/a</href></response></multistatus>`)
  }
  const before = performance.eventLoopUtilization()
  const read = async () => {
    const found = []
    for await (const { name, texts } of readParts(answer())) if (name === 'response') found.push(texts.get('href'))
    return found
  }
  expect(await Promise.all([read(), read(), read()])).toEqual([['/a'], ['/a'], ['/a']])
  expect(performance.eventLoopUtilization(before).utilization).toBeLessThan(0.6)
})
