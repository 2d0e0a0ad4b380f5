/*
 * Asks the server for the counts behind one category property and draws them as a short summary
 * table and a folding breakdown for each category. The property and the list's filters together
 * make up both the request and the key it is kept under, so another search or kind asks anew. The
 * answer decides what is drawn: waiting rows, an error with a retry, or the tables. A click on a
 * category goes back to the parent through `onChoose`; nothing is chosen or kept here.
 */
import '#client/ui/kit/Field.css'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/products/copy.ts'
import { productCategoryFacets } from '#client/crm/products/data.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { ProductFilters } from '#common/crm/products/functions.ts'
import type { CrmField } from '#common/crm/records/fields.ts'

/** With more, people ask for them. */
const SHOWN = 12

interface ProductCategoryCountsProps {
  /**
   * Has to be one of the workspace's own properties: its `own` is read below without a check, for
   * the id that the server counts by.
   */
  field: CrmField
  /**
   * The category picked in the list is not among these, so the numbers stay the same when another
   * category is applied.
   */
  filters: ProductFilters
  /** A click on a category limits the list to it. */
  onChoose: (category: string) => void
}

/** How many products each category has, of all that the list could show. */
export function ProductCategoryCounts({ field, filters, onChoose }: ProductCategoryCountsProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  // Stringified below as the key. For a property with the id "season" and no search that is
  // {"property_id":"season","filters":{"archived":false}}: JSON leaves out a `text` that is
  // undefined, so an empty search and a missing one share a key.
  const asked = { property_id: field.own!.id, filters }
  // Changes to products matter, and so do changes to properties, since renaming or removing an
  // option alters the rows. `__fresh` goes with the request but not into the key. An answer
  // already there stays on screen if a later reading fails: the error notice is shown just while
  // there is no answer.
  const { answer, error, reload } = useAnswer(
    () => productCategoryFacets({ ...asked, __fresh: true }),
    ({ entity }) => entity === 'CrmProduct' || entity === 'CrmProperty',
    JSON.stringify(asked),
  )
  // The formatter takes text, hence `String`. `bdi` keeps the digits from being reordered within
  // right-to-left words.
  const say = (count: number) => <bdi>{decimal(String(count))}</bdi>
  // The breakdown starts open with up to 12 categories and folded from 13 on. Its buttons show the
  // path but hand on `value`, which is what the filter compares with the options of the field.
  return (
    <section aria-label={t('Category counts')}>
      <h3 className="type-h3">{t('Category counts')}</h3>
      <p className="rd-hint">
        {t(
          'Counts cover every product matching the current search, kind, use and archive filters, before category selection.',
        )}
      </p>
      <ErrorNotice error={answer ? undefined : error} onRetry={reload} />
      {!answer && !error && <WaitingRows className="h-row" count={3} />}
      {answer && (
        <>
          <table className="product-counts">
            <tbody>
              {(
                [
                  [t('All matching products'), answer.total],
                  [t('Current category values'), answer.current],
                  [t('No value recorded'), answer.missing],
                  [t('Explicitly cleared'), answer.savedNull],
                  [t('Needs category review'), answer.stale],
                ] as const
              ).map(([name, count]) => (
                <tr key={name}>
                  <th scope="row">{name}</th>
                  <td>{say(count)}</td>
                </tr>
              ))}
            </tbody>
          </table>
          <details open={answer.options.length <= SHOWN}>
            <summary>{t('Category count breakdown')}</summary>
            <div className="overflow-x-auto">
              <table className="product-counts">
                <thead>
                  <tr>
                    <th scope="col">{t('Category')}</th>
                    <th scope="col">{t('Exact')}</th>
                    <th scope="col">{t('With subcategories')}</th>
                  </tr>
                </thead>
                <tbody>
                  {answer.options.map(({ value, path, exact, subtree }) => (
                    <tr key={value}>
                      <td>
                        <button type="button" className="text-start text-primary" onClick={() => onChoose(value)}>
                          {path}
                        </button>
                      </td>
                      <td>{say(exact)}</td>
                      <td>{say(subtree)}</td>
                    </tr>
                  ))}
                </tbody>
              </table>
            </div>
          </details>
        </>
      )}
    </section>
  )
}
