import { expect, test } from 'vitest'
import { lookAtEveryPage } from '#tests/everyPage.ts'

test('no page moves while it loads, or shuts anybody out: wide and narrow, light and dark, in English', async () => {
  expect(await lookAtEveryPage({ person: 'ada', language: 'en' })).toEqual([])
}, 600_000)
