import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import { wordsOf } from '#common/core/words.ts'
import type { listPublicKnowledge, readPublicKnowledge } from '#common/crm/knowledge/functions.ts'
import { notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { isSuspended } from '#server/core/reach/suspension.ts'

const SHOWN = 20
/** Each further one would have the database look through all texts once more. */
const MOST_WORDS = 8

/** Only what is public at this moment. Nobody learns what else there is. */
const publicNow = () => ({
  query: { revoked_at: null },
  where: [{ field: 'expires_at' as const, texts: [new Date().toISOString(), ''], isRange: true }],
})

export async function listArticles(
  { workspace_id, text = '', after, limit = SHOWN }: InputOf<typeof listPublicKnowledge>,
  c: Reading,
): Promise<AnswerOf<typeof listPublicKnowledge>> {
  const nothing = { name: '', rows: [], hasMore: false, next: null }
  if (await isSuspended(c.queries, workspace_id)) return nothing
  const inside = c.systemIn(workspace_id)
  const words = wordsOf(text).slice(0, MOST_WORDS).join(' ')
  const search = { ...publicNow(), projection: 'row' }
  const page = await inside.page('CrmKnowledgeRelease', { ...search, text: words, after, limit })
  const isThere = page.rows.length > 0 || (await inside.list('CrmKnowledgeRelease', { ...search, limit: 1 })).length > 0
  if (!isThere) return nothing
  const { name } = await inside.get('Workspace', workspace_id)
  return { ...page, name, rows: page.rows.map(({ id, title }) => ({ id, title })) }
}

export async function readArticle({ workspace_id, article_id }: InputOf<typeof readPublicKnowledge>, c: Reading) {
  if (await isSuspended(c.queries, workspace_id)) throw notFound()
  const { query, where } = publicNow()
  const [article] = await c
    .systemIn(workspace_id)
    .list('CrmKnowledgeRelease', { query: { ...query, id: article_id }, where, limit: 1 })
  if (!article) throw notFound()
  const { id, title, body } = article
  return { id, title, body }
}
