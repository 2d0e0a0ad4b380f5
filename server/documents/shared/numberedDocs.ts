import { correctDoc } from '#server/documents/docs/correctDoc.ts'
import { takeOpenDoc } from '#server/documents/docs/writeDoc.ts'
import type { NumberedRecords } from '#server/office/shared/numberedRecord.ts'

/** Whoever may change a document registers it. Its numbers stand in the register alone. */
export const numberedDocs: NumberedRecords<'Doc'> = {
  namesOf: docs => docs.map(({ title }) => title),
  async change(c, id, changeOf) {
    await c.check('Doc', id, 'EDIT')
    return c.asSystem.update('Doc', id, doc => changeOf(takeOpenDoc(doc)))
  },
  readFields: () => [],
  isFinal: () => false,
  keep: ({ revision, registered_revision }) => ({ registered_revision: registered_revision ?? revision }),
  subjectOf: ({ revision, corrects, corrected_by }) => ({ revision, corrects, corrected_by }),
  correct: correctDoc,
}
