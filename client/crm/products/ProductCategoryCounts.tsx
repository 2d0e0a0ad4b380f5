import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/products/copy.ts'
import { productCategoryFacets } from '#client/crm/products/data.ts'
import { CrmFacts, Fact } from '#client/crm/records/shared/CrmFacts.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { ProductFilters } from '#common/crm/products/functions.ts'
import type { CrmField } from '#common/crm/records/fields.ts'

/** With more, people ask for them. */
const SHOWN = 12

interface ProductCategoryCountsProps {
  field: CrmField
  filters: ProductFilters
}

/** How many products each category has, of all that the list could show. */
export function ProductCategoryCounts({ field, filters }: ProductCategoryCountsProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const asked = { property_id: field.own!.id, filters }
  const { answer, error, reload } = useAnswer(
    () => productCategoryFacets({ ...asked, __fresh: true }),
    ({ entity }) => entity === 'CrmProduct' || entity === 'CrmProperty',
    JSON.stringify(asked),
  )
  const say = (count: number) => <bdi>{decimal(String(count))}</bdi>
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
          <CrmFacts>
            <dl>
              <Fact name={t('All matching products')}>{say(answer.total)}</Fact>
              <Fact name={t('Current category values')}>{say(answer.current)}</Fact>
              <Fact name={t('No value recorded')}>{say(answer.missing)}</Fact>
            </dl>
            <dl>
              <Fact name={t('Explicitly cleared')}>{say(answer.savedNull)}</Fact>
              <Fact name={t('Needs category review')}>{say(answer.stale)}</Fact>
            </dl>
          </CrmFacts>
          <details open={answer.options.length <= SHOWN}>
            <summary>{t('Category count breakdown')}</summary>
            <table className="w-full">
              <thead>
                <tr className="text-muted">
                  <th scope="col" className="py-xs text-start">
                    {t('Category')}
                  </th>
                  <th scope="col" className="text-end">
                    {t('Exact')}
                  </th>
                  <th scope="col" className="text-end">
                    {t('With subcategories')}
                  </th>
                </tr>
              </thead>
              <tbody>
                {answer.options.map(({ value, path, exact, subtree }) => (
                  <tr key={value}>
                    <th scope="row" className="font-normal py-xs text-start">
                      <bdi>{path}</bdi>
                    </th>
                    <td className="text-end">{say(exact)}</td>
                    <td className="text-end">{say(subtree)}</td>
                  </tr>
                ))}
              </tbody>
            </table>
          </details>
        </>
      )}
    </section>
  )
}
