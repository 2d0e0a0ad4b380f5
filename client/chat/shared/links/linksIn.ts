import { splitLinks } from '#client/chat/shared/splitLinks.ts'
import { parseMentions } from '#common/people/mentions.ts'

/** The addresses of pages in a message, each once. */
export const linksIn = (body: string) => [
  ...new Set(
    parseMentions(body)
      .flatMap(part => (part.type === 'text' ? splitLinks(part.value) : []))
      .flatMap(({ address }) => address ?? []),
  ),
]
