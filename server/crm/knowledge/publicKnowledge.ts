import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import { wordsOf } from '#common/core/words.ts'
import type {
  PublicArticle,
  listPortalKnowledge,
  listPublicKnowledge,
  readPortalKnowledge,
  readPublicKnowledge,
} from '#common/crm/knowledge/functions.ts'
import { notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { isSuspended } from '#server/core/reach/suspension.ts'
import { MOST_RELEASES } from '#server/crm/knowledge/publishKnowledge.ts'
import { openPortal } from '#server/crm/portal/shared/openPortal.ts'

const SHOWN = 20
/** Each further one would have the database look through all texts once more. */
const MOST_WORDS = 8

const toRow = ({ id, title }: PublicArticle) => ({ id, title })
const searchedIn = (text: string) => wordsOf(text).slice(0, MOST_WORDS).join(' ')

/** Only what this account may read at this moment, or everybody. Nobody learns what else there is. */
const openNow = (principal_id: string | null = null) => ({
  query: { revoked_at: null, principal_id },
  where: [{ field: 'expires_at' as const, texts: [new Date().toISOString(), ''], isRange: true }],
})

export async function listArticles(
  { workspace_id, text = '', after, limit = SHOWN }: InputOf<typeof listPublicKnowledge>,
  c: Reading,
): Promise<AnswerOf<typeof listPublicKnowledge>> {
  const nothing = { name: '', rows: [], hasMore: false, next: null }
  if (await isSuspended(c.queries, workspace_id)) return nothing
  const inside = c.systemIn(workspace_id)
  const search = { ...openNow(), projection: 'row' }
  const page = await inside.page('CrmKnowledgeRelease', { ...search, text: searchedIn(text), after, limit })
  const isThere = page.rows.length > 0 || (await inside.list('CrmKnowledgeRelease', { ...search, limit: 1 })).length > 0
  if (!isThere) return nothing
  const { name } = await inside.get('Workspace', workspace_id)
  return { ...page, name, rows: page.rows.map(toRow) }
}

export async function readArticle({ workspace_id, article_id }: InputOf<typeof readPublicKnowledge>, c: Reading) {
  if (await isSuspended(c.queries, workspace_id)) throw notFound()
  return readOpen(article_id, [null], c.systemIn(workspace_id))
}

async function readOpen(id: string, readers: (string | null)[], inside: Pick<Reading, 'list'>) {
  for (const reader of readers) {
    const { query, where } = openNow(reader)
    const [article] = await inside.list('CrmKnowledgeRelease', { query: { ...query, id }, where, limit: 1 })
    if (article) return { ...toRow(article), body: article.body }
  }
  throw notFound()
}

export async function listArticlesOfCustomer(
  { text = '', after, limit = SHOWN, ...place }: InputOf<typeof listPortalKnowledge>,
  c: Reading,
): Promise<AnswerOf<typeof listPortalKnowledge>> {
  const { principal, inside } = await openPortal(place, c)
  const search = { projection: 'row', text: searchedIn(text) }
  const [own, page] = await Promise.all([
    inside.list('CrmKnowledgeRelease', { ...openNow(principal.id), ...search, limit: MOST_RELEASES }),
    inside.page('CrmKnowledgeRelease', { ...openNow(), ...search, after, limit }),
  ])
  // Theirs goes before what everybody reads of the same document.
  const others = page.rows.filter(({ doc_id }) => !own.some(each => each.doc_id === doc_id))
  return { ...page, rows: [...(after ? [] : own), ...others].map(toRow) }
}

export async function readArticleOfCustomer({ article_id, ...place }: InputOf<typeof readPortalKnowledge>, c: Reading) {
  const { principal, inside } = await openPortal(place, c)
  return readOpen(article_id, [principal.id, null], inside)
}
