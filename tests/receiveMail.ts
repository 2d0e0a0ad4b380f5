import { expect } from 'vitest'
import type { openTestDoor } from '#tests/door.ts'

type Opened = Awaited<ReturnType<typeof openTestDoor>>

/** Has a mailbox looked through for what is new. Whoever asks for that while it is going on is not heard. */
export const receiveMail = (call: Opened['call'], connection_id: string, person = 'ada') =>
  expect
    .poll(() => call(person, 'POST /functions/fetchMail', { connection_id }), { timeout: 50_000 })
    .toMatchObject({ data: { started: true } })

/** Waits until nobody reads a mailbox any more. Whoever still does finds a deleted folder empty, and a mail that moves where it was. */
export const endReceiving = ({ findStarted }: Pick<Opened, 'findStarted'>, connection_id: string) =>
  expect
    .poll(async () => JSON.stringify([await findStarted('receiveMail'), await findStarted('receiveOldMail')]), {
      timeout: 50_000,
    })
    .not.toContain(connection_id)
