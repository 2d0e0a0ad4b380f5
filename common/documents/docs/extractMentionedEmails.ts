import { emailAddress } from '#common/people/memberEmails.ts'

const everyAddress = new RegExp(emailAddress, 'giu')

/** The addresses that stand in a text, in small letters and each once. */
export const extractMentionedEmails = (text: string) => [
  ...new Set((text.match(everyAddress) ?? []).map(email => email.toLowerCase())),
]
