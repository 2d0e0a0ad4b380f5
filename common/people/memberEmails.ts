const address = /[a-z\d._%+-]+@[a-z\d.-]+\.[a-z]{2,}/i

/** The address in what somebody has typed or pasted: "Bea <Bea@Example.com>" and "mailto:bea@example.com" are one. */
export function normalizeMemberEmail(text: string) {
  const trimmed = text.trim()
  const inner = /<([^>]*)>/.exec(trimmed)?.[1] ?? trimmed.replace(/^mailto:/i, '')
  return (address.exec(inner)?.[0] ?? inner).trim().toLowerCase()
}

/** Each address of a list once, with commas, semicolons or new lines between them. */
export const parseInviteEmailList = (text: string) => [
  ...new Set(
    text
      .split(/[\n;,،؛]/)
      .map(normalizeMemberEmail)
      .filter(Boolean),
  ),
]
