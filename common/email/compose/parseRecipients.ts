import type { EmailRecipient } from '#common/email/compose/content.ts'

type Person = Omit<EmailRecipient, 'role'>

/** Whether a mail can go there. Whether somebody reads it shows only later. */
export const isEmailAddress = (address: string) =>
  address.length <= 254 && /^[^\s@<>,;:"()[\]\\]{1,64}@[^\s@<>,;:"()[\]\\.]+(\.[^\s@<>,;:"()[\]\\.]+)+$/u.test(address)

export const sameAddress = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase()

/** People as they are typed or pasted: "Ana <ana@mail.test>, ben@mail.test; “Demir, Cem” <cem@mail.test>", or one a line. */
export function parseRecipients(text: string): Person[] {
  const people = text.match(/(?:"[^"]*"|“[^”]*”|<[^>]*>|[^,;،؛\n])+/g) ?? []
  return people.flatMap(person => {
    const [, name = '', inside] = /^(.*?)<([^>]*)>\s*$/s.exec(person.trim()) ?? []
    if (inside === undefined) return person.trim().split(/\s+/).every(isEmailAddress) ? listed(person) : named(person)
    return { address: inside.trim(), ...(clean(name) && { name: clean(name) }) }
  })
}

const clean = (name: string) => name.trim().replace(/^["“'](.*)["”']$/s, '$1')
/** Several addresses with nothing but spaces between them. */
const listed = (text: string) =>
  text
    .trim()
    .split(/\s+/)
    .map(address => ({ address }))
const named = (text: string) => (text.trim() ? { address: text.trim() } : [])
