import { useState, useSyncExternalStore } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { BookVersions } from '#client/crm/commercial/pricing/BookVersions.tsx'
import { useText } from '#client/crm/commercial/pricing/copy.ts'
import { NewBookVersion } from '#client/crm/commercial/pricing/NewBookVersion.tsx'
import { openBookEditor, openBookPeople } from '#client/crm/commercial/pricing/openPricing.ts'
import { PriceBands } from '#client/crm/commercial/pricing/PriceBands.tsx'
import { pricesOf, toRows } from '#client/crm/commercial/pricing/priceDraft.ts'
import { useBookEntries } from '#client/crm/commercial/pricing/useBookEntries.ts'
import { useBookLevel } from '#client/crm/commercial/pricing/useBookLevel.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { crmDrafts, draftKey } from '#client/ui/requests/crmDrafts.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { currentPeriod } from '#common/crm/commercial/pricing/currentPeriod.ts'
import { MOST_BOOK_VERSIONS } from '#common/crm/commercial/pricing/records.ts'

interface PriceBookProps {
  book: RecordOf<'CrmPriceBook'>
  /** How many have it. */
  customers: number
  onBack: () => void
}

/** The prices of a book, version by version. Whoever edits it changes the last one in place, and publishes that as the next. */
export function PriceBook({ book, customers, onBack }: PriceBookProps) {
  const t = useText()
  const today = useCrmToday()
  const { canShare, canEdit, canPublish } = useBookLevel(book)
  const { id, name, currency, archived, version: last } = book
  const versions = useRecords('CrmPriceBookVersion', {
    query: { definition_id: id },
    sort: '-version',
    limit: MOST_BOOK_VERSIONS,
  })
  const published = versions.records.filter(({ version }) => version)
  const current = currentPeriod(book, today)?.version
  const { isHidden } = useFieldAccess()
  const [chosen, setChosen] = useState<number | 'new'>()
  const draft = draftKey('COMMERCIAL_CONFIGURATION', pricesOf(id))
  const hasDraft = useSyncExternalStore(crmDrafts.subscribe, () => Object.keys(crmDrafts.get(draft)).length > 0)
  // Before there is any price, the first version is what there is to do, and after that what somebody has begun.
  const shown = chosen === 'new' && !canPublish ? undefined : chosen
  const usual = last ? (current ?? last) : 0
  const open = shown ?? (canPublish && (hasDraft || !last) ? 'new' : usual)
  return (
    <section className="price-book">
      <header>
        <RiridaIconButton label={t('Price books')} className="price-book-back" onClick={onBack}>
          <RiridaArrowLeft size={16} className="rtl:-scale-x-100" />
        </RiridaIconButton>
        <div>
          <p className="type-caption text-muted">
            {joinFacts([currency, !!customers && t('Customers: {0}', customers)])}{' '}
            {archived && <Badge variant="secondary">{t('Archived')}</Badge>}
          </p>
          <h2>
            <bdi>{name}</bdi>
          </h2>
        </div>
        {canShare && (
          <RiridaIconButton
            label={t('Manage book access')}
            onClick={() => openBookPeople({ book_id: id, mode: 'access' })}
          >
            <RiridaShare size={16} />
          </RiridaIconButton>
        )}
        {canEdit && (
          <DropdownMenu>
            <DropdownMenuTrigger asChild>
              <RiridaIconButton label={t('More')}>
                <RiridaMore size={16} />
              </RiridaIconButton>
            </DropdownMenuTrigger>
            <DropdownMenuContent>
              <DropdownMenuItem onSelect={() => openBookEditor({ book })}>{t('Edit book')}</DropdownMenuItem>
              {canShare && (
                <DropdownMenuItem onSelect={() => openBookPeople({ book_id: id, mode: 'owner' })}>
                  {t('Transfer ownership')}
                </DropdownMenuItem>
              )}
            </DropdownMenuContent>
          </DropdownMenu>
        )}
        {canPublish && open !== 'new' && (
          <Button onClick={() => setChosen('new')}>{t('Publish new price version')}</Button>
        )}
      </header>
      <BookVersions
        versions={published}
        current={current}
        chosen={open}
        hasNew={canPublish && open === 'new'}
        onChoose={setChosen}
      />
      {isHidden('amount') && <p className="text-muted">{t('Current pricing access is required.')}</p>}
      {typeof open === 'number' && !!current && open !== current && (
        <p className="type-caption text-muted">
          {t('Versions retain original price bands. Only the current eligible head supplies new prices.')}
        </p>
      )}
      {isHidden('amount') ? null : open === 'new' ? (
        <NewBookVersion
          book={book}
          customers={customers}
          onPublished={version => setChosen(version)}
          onDiscarded={() => setChosen(undefined)}
        />
      ) : (
        <PublishedVersion key={open} book={book} version={open} />
      )}
    </section>
  )
}

function PublishedVersion({ book: { id, currency }, version }: { book: RecordOf<'CrmPriceBook'>; version: number }) {
  const t = useText()
  const { answer, error, reload } = useBookEntries(id, version)
  if (error) return <ErrorNotice error={error} onRetry={reload} />
  if (!answer) return <WaitingRows className="h-row" count={6} />
  if (!answer.length) return <p className="text-muted">{t('This price book has no prices yet.')}</p>
  return <PriceBands rows={toRows(answer, {})} currency={currency} />
}
