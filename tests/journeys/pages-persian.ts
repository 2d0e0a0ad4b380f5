import { expect, test } from 'vitest'
import { lookAtEveryPage } from '#tests/everyPage.ts'

test('no page moves while it loads, or shuts anybody out: wide and narrow, light and dark, in Persian', async () => {
  expect(await lookAtEveryPage({ person: 'una', language: 'fa' })).toEqual([])
}, 600_000)
