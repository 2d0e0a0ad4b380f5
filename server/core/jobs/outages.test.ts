/*
 * Sets a job's due time two hours back before the door gets ready, then checks how much open time
 * is left once the outage is subtracted.
 */
import { expect, test } from 'vitest'
import { feature } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { noteOutage, openTimeSince, readOutages } from '#server/core/jobs/outages.ts'
import { openTestDoor } from '#tests/door.ts'

test('a server that starts knows since when none has run, also when it starts again soon', async () => {
  const look = job('look', { everyMinutes: 1 })
  const { database, door } = await openTestDoor([feature({}, f => f.job(look, () => {}))])
  // As the last server has left it.
  await database.query(`insert into job (id, name, due) values ('look', 'look', now() - interval '2 hours')`)
  await door.ready()
  const minutesSince = async (minutes: number) =>
    Math.round(openTimeSince(Date.now() - minutes * 60_000, await readOutages(database, '')) / 60_000)
  // An hour ago lies inside the outage, so all 60 minutes are subtracted.
  expect(await minutesSince(60)).toBe(0)
  expect(await minutesSince(150)).toBe(29) // the last look was a minute before the next one was due
  // A second note begins no earlier than the latest end, and overlaps merge on reading, so nothing
  // is subtracted twice.
  await noteOutage(database, ['look'])
  expect(await minutesSince(150)).toBe(29)
})
