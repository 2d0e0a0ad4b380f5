import { useAnswer } from '#client/core/data/useAnswer.ts'
import { bookEntries } from '#client/crm/commercial/pricing/data.ts'

/** All prices of a version, with the names of their products as they are now. Before the first there are none. */
export const useBookEntries = (book_id: string, version: number) =>
  useAnswer(
    async () => (version ? bookEntries({ book_id, version, __fresh: true }) : []),
    ({ entity }) => entity === 'CrmProduct',
    `${book_id} ${version}`,
  )
