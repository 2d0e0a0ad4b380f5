import { expect } from 'vitest'
import type { openTestDoor } from '#tests/door.ts'

/** Has a mailbox looked through for what is new. Whoever asks for that while it is going on is not heard. */
export const receiveMail = (
  call: Awaited<ReturnType<typeof openTestDoor>>['call'],
  connection_id: string,
  person = 'ada',
) =>
  expect
    .poll(() => call(person, 'POST /functions/fetchMail', { connection_id }), { timeout: 50_000 })
    .toMatchObject({ data: { started: true } })
