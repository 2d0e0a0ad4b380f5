/*
 * Orders cakes through a small shop whose two paths wrap `once` and `cancelRequest`, and checks
 * when the work runs again. The tests share one door and one counter, so used keys and order
 * numbers carry over.
 */
import { expect, test } from 'vitest'
import { z } from 'zod'
import { member } from '#server/core/access.ts'
import { wrongInput } from '#server/core/errors.ts'
import { feature } from '#server/core/feature.ts'
import { cancelRequest, once } from '#server/core/ledger.ts'
import { openTestDoor } from '#tests/door.ts'

/**
 * Grows only when the work gets past its check, so a repeated number means a stored answer.
 */
let sold = 0
const shop = feature({}, f => {
  const order = { key: z.string(), cake: z.string() }
  f.path('POST /orders', { input: order, access: member, changes: true }, ({ key, cake }, c) =>
    once(c, key, { cake }, async () => {
      if (cake === 'none') throw wrongInput('There is no such cake.')
      return { number: ++sold, cake }
    }),
  )
  f.path('DELETE /orders/:key', { input: { key: z.string() }, access: member, changes: true }, async ({ key }, c) => ({
    made: await cancelRequest(c, key),
  }))
})
const { call } = await openTestDoor([shop])
const buy = (key: string, cake: string, person = 'ada') => call(person, 'POST /orders', { key, cake })

test('a request with a key happens once, unless it fails', async () => {
  const orders = await Promise.all(Array.from({ length: 5 }, () => buy('1', 'apple')))
  expect(orders).toEqual(Array.from({ length: 5 }, () => ({ number: 1, cake: 'apple' })))
  expect(await buy('1', 'plum')).toBe('409 REQUEST_KEY_USED')
  // Keys count per account, so bea's '1' is a new request.
  expect(await buy('1', 'plum', 'bea')).toMatchObject({ number: 2 })
  expect(await buy('2', 'none')).toBe('400 WRONG_INPUT')
  // The failed try kept no row and threw before counting, hence 3.
  expect(await buy('2', 'apple')).toMatchObject({ number: 3 })
})

test('a cancelled request never happens, and one that has happened says what came of it', async () => {
  expect(await call('ada', 'DELETE /orders/3')).toEqual({ made: null })
  // Cancelling stored the key without a body, and that is what refuses the order.
  expect(await buy('3', 'apple')).toBe('409 REQUEST_CANCELLED')
  expect(await buy('4', 'apple')).toMatchObject({ cake: 'apple' })
  expect(await call('ada', 'DELETE /orders/4')).toMatchObject({ made: { cake: 'apple' } })
  // The cancel found the key taken and changed nothing, so the stored answer still comes back.
  expect(await buy('4', 'apple')).toMatchObject({ cake: 'apple' })
})
