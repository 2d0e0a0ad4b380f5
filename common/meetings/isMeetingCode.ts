/** The code of a meeting: abc-defg-hij. */
export const isMeetingCode = (text: string) => /^[a-z]{3}-[a-z]{4}-[a-z]{3}$/i.test(text)
