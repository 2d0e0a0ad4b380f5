import type { ComposeContent, RecipientRole } from '#common/email/compose/content.ts'
import { parseRecipients } from '#common/email/compose/parseRecipients.ts'

/** What a link asks people to write: "mailto:ana@mail.test?cc=ben@mail.test&subject=Boats&body=Hello". It chooses no files. */
export function readMailto(link: string): Pick<ComposeContent, 'recipients' | 'subject' | 'text'> {
  const [, to = '', query = ''] = /^mailto:([^?#]*)\??([^#]*)/i.exec(link) ?? []
  // In these a plus is a plus.
  const fields = new URLSearchParams(query.replaceAll('+', '%2B'))
  const read = (wanted: string) => [...fields].flatMap(([name, value]) => (name.toLowerCase() === wanted ? value : []))
  const people = (role: RecipientRole, texts: string[]) =>
    texts.flatMap(parseRecipients).map(person => ({ role, ...person }))
  return {
    recipients: [
      ...people('TO', [decode(to), ...read('to')]),
      ...people('CC', read('cc')),
      ...people('BCC', read('bcc')),
    ].slice(0, 100),
    subject: (read('subject')[0] ?? '').replace(/\s+/g, ' ').slice(0, 998),
    text: read('body').join('\n').replace(/\r\n?/g, '\n').slice(0, 100_000),
  }
}

function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
