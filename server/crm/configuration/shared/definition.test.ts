import { expect, test } from 'vitest'
import { z } from 'zod'
import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SavedDefinition, VersionedDefinition, VersionOf } from '#common/crm/configuration/definitions.ts'
import { feature } from '#server/core/feature.ts'
import { definition } from '#server/crm/configuration/shared/definition.ts'
import { openTestDoor } from '#tests/door.ts'

declare module '#common/core/records.ts' {
  interface Records {
    Tariff: VersionedDefinition
    TariffVersion: VersionOf<{ toll: number; night?: number }>
  }
}
const functions = { saveTariff: change<(input: SavedDefinition<'Tariff'>) => RecordOf<'Tariff'>>() }
const tariffs = feature(functions, f => {
  const rules = definition(f, 'Tariff', {
    fields: { toll: z.number().positive(), night: z.number().optional() },
    versions: true,
    most: 2,
  })
  f.function('saveTariff', rules.saving, rules.save)
})
const { call } = await openTestDoor([tariffs])
async function save(input: object, person = 'ada') {
  const answer = await call(person, 'POST /functions/saveTariff', input)
  return answer.data ?? answer
}
const versionsOf = async (id: string) =>
  (await call('ada', 'POST /entities/TariffVersion/filter', { query: { definition_id: id }, sort: 'version' })).map(
    ({ version, toll, night }: RecordOf<'TariffVersion'>) => [version, toll, night],
  )

test('what is published stays as it is, however often somebody drafts and publishes again', async () => {
  const ferry = await save({ name: 'Ferry', toll: 4, night: 6 })
  expect(ferry).toMatchObject({ key: 'ferry', version: 0, drafted_at: expect.any(String) })
  const { id } = ferry
  const first = await save({ id, name: 'Ferry', toll: 5, publish: true })
  expect(first).toMatchObject({ version: 1, drafted_at: null })
  expect(await versionsOf(id)).toEqual([[1, 5, 6]])

  const draft = await save({ id, name: 'Ferry', toll: 7 })
  expect(draft).toMatchObject({ version: 1, drafted_at: expect.any(String) })
  expect(await versionsOf(id)).toEqual([
    [0, 7, 6],
    [1, 5, 6],
  ])
  expect(await save({ id, revision: first.record_revision, name: 'Ferry', toll: 8 })).toBe('409 STALE')
  expect(await save({ id, name: 'Ferry', publish: true })).toMatchObject({ version: 2 })
  expect(await save({ id, name: 'Night ferry', publish: true })).toMatchObject({ version: 2, name: 'Night ferry' })
  expect(await versionsOf(id)).toEqual([
    [1, 5, 6],
    [2, 7, 6],
  ])
})

test('what does not fit, or is one too many, is refused whole', async () => {
  expect(await save({ name: 'Bridge', toll: -1 })).toMatch(/^400/)
  expect(await save({ name: 'Bridge' })).toMatch(/^400/)
  expect(await save({ name: 'Bridge', toll: 3 }, 'bea')).toBe('403 FORBIDDEN')
  expect(await save({ name: 'Bridge', toll: 3 })).toMatchObject({ key: 'bridge' })
  expect(await save({ name: 'Tunnel', toll: 3 })).toBe('409 CRM_TOO_MANY')
})
