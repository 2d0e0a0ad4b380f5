import { createTransport } from 'nodemailer'
import type { Settings } from '#server/core/settings.ts'
import { writeMessage } from '#server/core/writeMessage.ts'

export interface Mail {
  to: string
  language: 'en' | 'fa' | 'tr'
  subject: string
  text: string
  /** What the person is to open, and what its button says. */
  link?: { label: string; address: string }
}

const escape = (text: string) => text.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)

const toHtml = ({ language, text, link }: Mail) => `<!doctype html>
<html lang="${language}" dir="${language === 'fa' ? 'rtl' : 'ltr'}">
<body style="margin: 0; padding: 32px 16px; background: #f5f6f7; font: 16px/1.6 system-ui, sans-serif; color: #15171a">
<div style="max-width: 480px; margin: auto; padding: 32px; background: #fff; border-radius: 10px">
<p style="margin: 0 0 24px; white-space: pre-line">${escape(text)}</p>
${link ? `<a href="${escape(link.address)}" style="display: inline-block; padding: 10px 20px; border-radius: 8px; background: #ff745c; color: #15171a; font-weight: 600; text-decoration: none">${escape(link.label)}</a>` : ''}
</div></body></html>`

/** Sends mail, or without a mail server writes each message into the folder `mails`, where people find their links. */
export function openMail({ SMTP_URL, MAIL_FROM, ADDRESS, DATA_DIR }: Settings) {
  const server = SMTP_URL ? createTransport(SMTP_URL) : undefined
  const from = MAIL_FROM ?? `Ririda <ririda@${new URL(ADDRESS).hostname}>`

  /** A job calls this, and calls it again if it fails. */
  return async function sendMail(mail: Mail) {
    const { to, subject, link } = mail
    const text = [mail.text, link?.address].filter(Boolean).join('\n\n')
    if (server) {
      await server.sendMail({ from, to, subject, text, html: toHtml(mail) })
      return
    }
    await writeMessage(DATA_DIR, 'mails', to, `To: ${to}\nSubject: ${subject}\n\n${text}\n`)
  }
}
