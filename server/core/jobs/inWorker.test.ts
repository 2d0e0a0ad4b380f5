import { availableParallelism } from 'node:os'
import { expect, test, vi } from 'vitest'
import { inWorker } from '#server/core/jobs/inWorker.ts'
import { neverEnds } from '#tests/neverEnds.worker.ts'
import { tryLimits } from '#tests/tryLimits.worker.ts'

const text = Buffer.from('Plants')

test('work in a worker answers, refuses and fails as it would here, and knows no secrets', async () => {
  vi.stubEnv('SECRET', 'xyz')
  expect(await tryLimits('ada', { way: 'answers', text })).toEqual({ length: 6, day: new Date(0) })
  await expect(tryLimits('ada', { way: 'refuses', text })).rejects.toMatchObject({
    status: 409,
    code: 'BROKEN',
    message: 'This file cannot be read.',
    details: { line: 3 },
  })
  await expect(tryLimits('ada', { way: 'fails', text })).rejects.toThrow('A mistake of ours')
  vi.unstubAllEnvs()
})

test.for([
  ['never ends', () => neverEnds('ada', undefined)],
  ['takes all memory', () => tryLimits('ada', { way: 'takes all memory', text })],
  ['takes all memory in buffers', () => tryLimits('ada', { way: 'takes all memory in buffers', text })],
] as const)('what %s is refused, and holds up nobody', async ([, work]) => {
  const late = vi.fn<() => void>()
  const timer = setTimeout(late, 100)
  await expect(work()).rejects.toMatchObject({ code: 'TOO_MUCH_WORK' })
  expect(late).toHaveBeenCalled()
  clearTimeout(timer)
})

test('what nobody waits for any more is stopped', async () => {
  const stop = new AbortController()
  const stopped = neverEnds('ada', undefined, stop.signal)
  setTimeout(() => stop.abort(), 100)
  await expect(stopped).rejects.toMatchObject({ name: 'AbortError' })
})

test('whoever has much to be read keeps nobody else waiting', async () => {
  const stop = new AbortController()
  const takesLong = inWorker('neverEnds', neverEnds.work, { seconds: 60, megabytes: 500 })
  const many = Array.from({ length: 20 }, () => takesLong('eve', undefined, stop.signal).catch(() => {}))
  const late = setTimeout(() => stop.abort(), 20_000)
  expect(await tryLimits('ada', { way: 'answers', text })).toMatchObject({ length: 6 })
  expect(stop.signal.aborted).toBe(false)
  clearTimeout(late)
  stop.abort()
  await Promise.all(many)
})

test('what may take minutes leaves some places to what is done soon, whoever asks for it', async () => {
  const stop = new AbortController()
  const takesMinutes = inWorker('neverEnds', neverEnds.work, { seconds: 600, megabytes: 500 })
  const people = Array.from({ length: availableParallelism() + 5 }, (_, n) => `eve ${n}`)
  const many = people.map(person => takesMinutes(person, undefined, stop.signal).catch(() => {}))
  const late = setTimeout(() => stop.abort(), 20_000)
  expect(await tryLimits('ada', { way: 'answers', text })).toMatchObject({ length: 6 })
  expect(stop.signal.aborted).toBe(false)
  clearTimeout(late)
  stop.abort()
  await Promise.all(many)
})
