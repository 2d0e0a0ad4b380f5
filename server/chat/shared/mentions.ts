import { type MentionPart, parseMentions } from '#common/people/mentions.ts'
import type { Writes } from '#server/core/feature.ts'

export const mentionsIn = (body: string) => parseMentions(body).filter(part => part.type === 'mention')

/** The text without the signs by which people mention tasks and places: only editors need them. */
export const withoutSigns = (body: string) =>
  parseMentions(body)
    .map(part => (part.type === 'text' ? part.value : /^@[@/]/.test(part.prefix) ? part.label : part.raw))
    .join('')

/** The addresses of all who are meant, by themselves or as part of a team. */
export async function findNamed(c: Pick<Writes, 'list'>, mentions: MentionPart[]) {
  const idsOf = (type: string) => mentions.filter(each => each.mentionType === type).map(each => each.mentionId)
  const teams = idsOf('teams').length ? await c.list('Team', { query: { id: idsOf('teams') } }) : []
  return [...new Set([...idsOf('people'), ...teams.flatMap(({ member_emails }) => member_emails)])]
}
