import { ServiceError } from '#server/core/outside/askService.ts'
import { openSmsProvider } from '#server/core/outside/smsProviders.ts'
import { writeMessage } from '#server/core/outside/writeMessage.ts'
import type { Settings } from '#server/core/settings.ts'

export interface TextMessage {
  /** In its international form, as +905320001122. */
  to: string
  text: string
}

/** Whether text messages can leave this server by itself: the screens say so, and offer none otherwise. */
export const hasSms = ({ SMS }: Settings) => !!SMS

/** A provider that does not answer may have sent it all the same: a second one would only disturb. */
export function unlessLost(error: unknown) {
  if (!(error instanceof ServiceError && error.outcome === 'LOST')) throw error
}

/** Sends text messages through the account of the platform, or into the folder `sms`. */
export function openSms(settings: Settings) {
  const { SMS, DATA_DIR } = settings
  /** A job calls this, and calls it again if it fails. */
  return async function sendSms({ to, text }: TextMessage) {
    if (!SMS) throw new Error('No text message can be sent: SMS is not set')
    if (SMS === 'files') {
      await writeMessage(DATA_DIR, 'sms', to, `To: ${to}\n\n${text}\n`)
      return
    }
    const { provider, line, ...key } = SMS
    await openSmsProvider(settings, provider).send({ key, line }, to, text).catch(unlessLost)
  }
}
