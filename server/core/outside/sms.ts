import { writeMessage } from '#server/core/outside/writeMessage.ts'
import type { Settings } from '#server/core/settings.ts'

export interface TextMessage {
  /** In its international form, as +905320001122. */
  to: string
  text: string
  /** The number that it comes from, if the workspace has one of its own. */
  from?: string
}

/** Whether text messages can leave this server: the screens say so, and offer none otherwise. */
export const hasSms = ({ SMS }: Settings) => !!SMS

/** Sends text messages. A provider would be one more way here; so far there is the folder `sms`. */
export function openSms({ SMS, DATA_DIR }: Settings) {
  /** A job calls this, and calls it again if it fails. */
  return async function sendSms({ to, text, from }: TextMessage) {
    if (!SMS) throw new Error('No text message can be sent: SMS is not set')
    await writeMessage(DATA_DIR, 'sms', to, `${from ? `From: ${from}\n` : ''}To: ${to}\n\n${text}\n`)
  }
}
