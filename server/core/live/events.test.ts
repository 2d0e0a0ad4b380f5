/*
 * Keeps the position of one follower and asks later ones what was missed since then, while the
 * time in a single presence row is moved.
 */
import { expect, onTestFinished, test } from 'vitest'
import { followEvents } from '#server/core/live/events.ts'
import { openTestDoor } from '#tests/door.ts'

test('a page that has heard of more than the database knows reads everything again', async () => {
  const { database } = await openTestDoor([])
  async function start() {
    const events = followEvents(database, () => {})
    onTestFinished(events.close)
    await events.ready()
    return events
  }
  const closeAt = (age: string) =>
    database.query(
      `insert into presence (account, server, is_open, seen) values ('ada', 'one', false, now() - $1::interval)
      on conflict (account, server) do update set seen = excluded.seen`,
      [age],
    )
  // Taken before the row is stored, and kept for both questions.
  const position = (await start()).position()
  const ask = async () => {
    const events = await start()
    return events.missed(position, events.position(), ['workspace'])
  }
  await closeAt('0 s')
  expect(await ask()).toEqual([])
  // The conflict clause moves the same row back to before this test began. Undefined, unlike an
  // empty list, means that everything must be read again.
  await closeAt('1 minute') // somebody has put back a copy that was made then
  expect(await ask()).toBeUndefined()
})
