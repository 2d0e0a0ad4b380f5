import type { SendMailOptions } from 'nodemailer'

/** A message as it goes out, to the byte. */
export async function writeRaw(mail: SendMailOptions) {
  const { createTransport } = await import('nodemailer')
  const writer = createTransport({ streamTransport: true, buffer: true, newline: 'windows' })
  return (await writer.sendMail(mail)).message as Buffer
}
