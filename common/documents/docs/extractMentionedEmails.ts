/** The addresses that stand in a text, in small letters and each once. */
export const extractMentionedEmails = (text: string) => [
  ...new Set(
    (text.match(/(?<![a-z\d._%+-])[a-z\d._%+-]+@[a-z\d.-]+\.[a-z]{2,}/gi) ?? []).map(email => email.toLowerCase()),
  ),
]
