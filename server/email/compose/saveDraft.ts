import type { DraftSave } from '#common/email/compose/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { draftChanged, draftGone } from '#server/email/compose/errors.ts'

const nothingYet = { snippet: '', subject: '', text: '', recipients: [], attachments: [] }

const beginningOf = (text: string) => text.slice(0, 500).replace(/\s+/g, ' ').trim().slice(0, 180)

/**
 * Stores what somebody has typed. A composer that never heard the answer to its last save builds on an older revision, and knows its
 * own words by `writer`. What another one has saved is never written over.
 */
export async function saveDraft(input: DraftSave, c: Changing) {
  const { draftId, connectionId, base, writer, turn, content } = input
  const { text } = content
  const said = { ...content, ...(text !== undefined && { snippet: beginningOf(text) }), connectionId, writer, turn }
  const [stored] = await c.list('EmailDraft', { query: { id: draftId }, limit: 1 })
  if (!stored && base) throw draftGone()
  const saved = stored
    ? await c.asSystem.update('EmailDraft', draftId, draft => {
        if (draft.state !== 'DRAFT') throw draftGone()
        if (draft.writer !== writer && draft.record_revision !== base) throw draftChanged()
        const isLate = draft.writer === writer && draft.turn >= turn
        return isLate ? {} : said
      })
    : await c.asSystem.create('EmailDraft', { id: draftId, state: 'DRAFT', ...nothingYet, ...said })
  return { revision: saved.record_revision }
}
