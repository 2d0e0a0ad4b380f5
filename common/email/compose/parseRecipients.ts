import type { EmailRecipient } from '#common/email/compose/content.ts'

type Person = Omit<EmailRecipient, 'role'>

/** Whether a mail can go there. Whether somebody reads it shows only later. */
export const isEmailAddress = (address: string) =>
  address.length <= 254 && /^[^\s@<>,;:"()[\]\\]{1,64}@[^\s@<>,;:"()[\]\\.]+(\.[^\s@<>,;:"()[\]\\.]+)+$/u.test(address)

export const sameAddress = (one: string, other: string) => one.trim().toLowerCase() === other.trim().toLowerCase()

const closing: Record<string, string> = { '"': '"', '“': '”', '<': '>' }
const isEnd = (sign: string) => ',;،؛\n'.includes(sign)

/** Names may hold commas where they stand in quotes. */
function split(text: string) {
  const people = ['']
  let until = ''
  for (const sign of text) {
    if (!until && isEnd(sign)) people.push('')
    else people[people.length - 1] += sign
    if (until ? sign === until || sign === '\n' : closing[sign]) until = until ? '' : closing[sign]!
  }
  return people.map(person => person.trim()).filter(Boolean)
}

/** People as they are typed or pasted: "Ana <ana@mail.test>, ben@mail.test; “Demir, Cem” <cem@mail.test>", or one a line. */
export const parseRecipients = (text: string): Person[] =>
  split(text).flatMap(person => {
    const at = person.indexOf('<')
    if (at >= 0 && person.endsWith('>')) {
      const name = withoutQuotes(person.slice(0, at).trim())
      return { address: person.slice(at + 1, -1).trim(), ...(name && { name }) }
    }
    // Several addresses can have nothing but spaces between them.
    const words = person.split(/\s+/)
    return words.every(isEmailAddress) ? words.map(address => ({ address })) : { address: person }
  })

const withoutQuotes = (name: string) => (closing[name[0] ?? ''] === name.at(-1) ? name.slice(1, -1) : name)
