import '#client/crm/commercial/pricing/pricing.css'
import '#client/crm/commercial/shared/sideList.css'
import { useState } from 'react'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/commercial/pricing/copy.ts'
import { bookCustomers } from '#client/crm/commercial/pricing/data.ts'
import { openBookEditor } from '#client/crm/commercial/pricing/openPricing.ts'
import { PriceBook } from '#client/crm/commercial/pricing/PriceBook.tsx'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { mentions } from '#common/core/words.ts'
import { MOST_PRICE_BOOKS } from '#common/crm/commercial/pricing/records.ts'

/** The price books that the person reads, and one of them. */
export default function PriceBooks() {
  const t = useText()
  const { record: asked, open } = useCrmPage()
  const mayCreate = useCrmGate().access?.capabilities.configure
  const [text, setText] = useState('')
  const [archived, setArchived] = useState(false)
  const { records, isLoading, error, reload } = useRecords('CrmPriceBook', {
    query: { archived },
    sort: 'name',
    limit: MOST_PRICE_BOOKS,
  })
  const { answer: customers } = useAnswer(
    () => bookCustomers({ __fresh: true }),
    ({ entity }) => entity === 'CrmPriceBook',
  )
  const followed = useRecord('CrmPriceBook', asked)
  const found = records.filter(({ name }) => mentions([name], text))
  const shown = asked ? followed.record : found[0]
  const isGone = asked && !shown && !followed.isLoading
  const show = (id?: string) => open({ section: 'pricing', record: id })
  const add = () => openBookEditor({ onSaved: ({ id }) => show(id) })
  // Whoever can make none may not see those that there are.
  const isEmpty = mayCreate && !records.length && !isLoading && !error && !archived && !asked
  if (isEmpty)
    return (
      <main className="price-books">
        <section className="side-list">
          <CrmPageHeader title={t('Price books')} />
          <AppEmptyState
            title={t('No price books yet')}
            description={t('Reuse original products with reviewed prices, quantity bands and customer assignments.')}
            action={<Button onClick={add}>{t('New price book')}</Button>}
          />
          <Chip aria-pressed={false} onClick={() => setArchived(true)}>
            {t('Archived books')}
          </Chip>
        </section>
      </main>
    )
  return (
    <main className="price-books" data-open={asked ? true : undefined}>
      <section className="side-list">
        <CrmPageHeader
          title={t('Price books')}
          actions={
            mayCreate && (
              <RiridaIconButton label={t('New price book')} onClick={add}>
                <RiridaPlus size={16} />
              </RiridaIconButton>
            )
          }
        />
        <RiridaSearchInput
          placeholder={t('Search books')}
          aria-label={t('Search books')}
          maxLength={120}
          value={text}
          onChange={event => setText(event.target.value)}
        />
        <ul>
          {found.map(({ id, name, currency }) => (
            <li key={id}>
              <Link
                className="side-list-one price-books-one"
                aria-current={id === shown?.id || undefined}
                to={createPageUrl('CRM', { section: 'pricing', record: id })}
              >
                <b>
                  <bdi>{name}</bdi>
                </b>
                <bdi>{currency}</bdi>
                <small>{!!customers?.[id] && t('Customers: {0}', customers[id])}</small>
              </Link>
            </li>
          ))}
        </ul>
        {!found.length &&
          (isLoading || error ? (
            <UnreadRecords error={error} reload={reload} />
          ) : (
            <p className="text-muted">{t('No accessible price books match.')}</p>
          ))}
        <Chip aria-pressed={archived} onClick={() => setArchived(!archived)}>
          {t('Archived books')}
        </Chip>
      </section>
      {shown && <PriceBook key={shown.id} book={shown} customers={customers?.[shown.id] ?? 0} onBack={() => show()} />}
      {isGone && (
        <section className="price-book">
          <Notice>{t('This price book is gone, or you may not see it any more.')}</Notice>
          <Button variant="outline" className="mt-md self-start" onClick={() => show()}>
            {t('Back to the list')}
          </Button>
        </section>
      )}
    </main>
  )
}
