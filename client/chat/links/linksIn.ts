import { splitLinks } from '#client/chat/splitLinks.ts'
import { stripChatFormatting } from '#common/chat/chatFormatting.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

/** Such an address lets somebody in, so it is passed to nobody else. */
function hasPassword(address: string) {
  const { username, password } = new URL(address)
  return !!username || !!password
}

/** The addresses of pages in a message, each once. What somebody hides in it stays hidden. */
export const linksIn = (body: string) => [
  ...new Set(
    splitLinks(stripChatFormatting(toMentionPlainText(body))).flatMap(({ address }) =>
      address && !hasPassword(address) ? address : [],
    ),
  ),
]
