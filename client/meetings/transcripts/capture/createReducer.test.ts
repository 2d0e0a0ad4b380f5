import { expect, test } from 'vitest'
import { createReducer } from '#client/meetings/transcripts/capture/createReducer.ts'

test.each([48_000, 44_100, 16_000, 8_000])('a voice keeps its pitch and length, recorded at %i Hz', from => {
  const reduce = createReducer(from, 16_000, 128)
  const second = Float32Array.from({ length: from }, (_, at) => Math.sin((2 * Math.PI * 200 * at) / from))
  const blocks = Array.from({ length: Math.ceil(from / 128) }, (_, at) =>
    reduce(second.slice(at * 128, at * 128 + 128)),
  )
  const samples = blocks.flat().flatMap(block => [...block])
  expect(Math.abs(samples.length - 16_000)).toBeLessThanOrEqual(128) // the last block may still be open
  const crossings = samples.filter((sample, at) => at > 0 && sample >= 0 && samples[at - 1]! < 0)
  expect(crossings.length).toBeGreaterThan(197)
  expect(crossings.length).toBeLessThan(202)
  expect(Math.max(...samples)).toBeGreaterThan(0.9)
})
