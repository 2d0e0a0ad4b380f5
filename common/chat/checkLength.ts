/** So long a message can be, with the marks and mentions in it. */
export const MOST_CHARACTERS = 20_000

/** The person learns it before the text has left their hands. */
export function checkLength(text: string) {
  if (text.length > MOST_CHARACTERS) throw new Error('A message can have up to 20,000 characters.')
}
