import { expect, test } from 'vitest'
import { defaultWorkSchedule } from '#common/calendar/workSchedule.ts'
import settings from '#server/admin/feature.ts'
import { feature } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import spaces from '#server/spaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const seen: string[] = []
const signSpaces = job('signSpaces')
const signer = feature({}, f => {
  f.job(signSpaces, (_, { forEachRecord }) =>
    forEachRecord('Space', { color: null }, async ({ id, name }, c, { timezone }) => {
      if (name === 'Broken') throw new Error('This one always fails')
      await c.update('Space', id, { color: 'green' })
      seen.push(`${c.caller.workspace} ${timezone}`)
    }),
  )
})

test('a job goes through the records of all workspaces, in each at its own time', async () => {
  const { call, door } = await openTestDoor([spaces, settings, signer])
  const schedule = { ...defaultWorkSchedule('Europe/Istanbul'), default_calendar: 'language' }
  await call('ada', 'POST /functions/saveWorkSchedule', schedule)
  await door.change({ account: '', email: '' }, async c => {
    await c.systemIn('broken').create('Space', { name: 'Broken' })
    for (let number = 0; number < 120; number++) await c.systemIn('garden').create('Space', { name: `Bed ${number}` })
    await c.start(signSpaces, {})
  })
  await expect.poll(() => seen.length).toBe(121)

  expect(new Set(seen)).toEqual(new Set(['garden UTC', 'workspace Europe/Istanbul']))
  expect(await call('ada', 'GET /entities/Space/studio')).toMatchObject({ color: 'green' })
})
