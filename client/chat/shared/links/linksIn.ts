import { splitLinks } from '#client/chat/shared/splitLinks.ts'
import { parseMentions } from '#common/people/mentions.ts'

/** Such an address lets somebody in, so it is passed to nobody else. */
function hasPassword(address: string) {
  const { username, password } = new URL(address)
  return !!username || !!password
}

/** The addresses of pages in a message, each once. */
export const linksIn = (body: string) => [
  ...new Set(
    parseMentions(body)
      .flatMap(part => (part.type === 'text' ? splitLinks(part.value) : []))
      .flatMap(({ address }) => (address && !hasPassword(address) ? address : [])),
  ),
]
