import type { PushMessage } from '#common/notifications/push.ts'
import { writeMessage } from '#server/core/outside/writeMessage.ts'
import type { Settings } from '#server/core/settings.ts'

/** Whether what is new can reach the applications on phones. */
export const hasPhonePush = ({ PHONE_PUSH }: Settings) => !!PHONE_PUSH

/** Phones are told by way of their makers: an endpoint names that way, and the token that a phone has there. */
export const isPhone = (endpoint: string) => /^(fcm|apns|apns-voip):/.test(endpoint)

/** Tells phones. The makers' services would be further ways here; so far there is the folder `phones`. */
export function openPhonePush({ PHONE_PUSH, DATA_DIR }: Settings) {
  /** A job calls this, and calls it again if it fails. */
  return async function tellPhone(endpoint: string, message: PushMessage) {
    if (!PHONE_PUSH) throw new Error('No phone can be told anything: PHONE_PUSH is not set')
    const name = endpoint.slice(0, 40) // as much as tells them apart
    await writeMessage(DATA_DIR, 'phones', name, `${JSON.stringify(message, null, 2)}\n`)
  }
}
