import { type KeyboardEvent, useEffect, useMemo, useRef } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/crm/commercial/pricing/copy.ts'
import { publishBookVersion, reviewBookVersion } from '#client/crm/commercial/pricing/data.ts'
import { type BandEditing, PriceBands } from '#client/crm/commercial/pricing/PriceBands.tsx'
import {
  addBand,
  addProduct,
  changeBand,
  hasWrongPercent,
  isBegun,
  pricesOf,
  removeBand,
  restoreBand,
  toEntries,
  toRows,
  type TypedBands,
} from '#client/crm/commercial/pricing/priceDraft.ts'
import { useBandFault } from '#client/crm/commercial/pricing/useBandFault.ts'
import { useBookEntries } from '#client/crm/commercial/pricing/useBookEntries.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import { ProductPicker } from '#client/crm/products/shared/ProductPicker.tsx'
import { CrmDay } from '#client/crm/records/shared/fields/CrmDay.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

interface NewBookVersionProps {
  book: RecordOf<'CrmPriceBook'>
  customers: number
  onPublished: (version: number) => void
  onDiscarded: () => void
}

const nothing: TypedBands = {}

/** A price has so many numbers. */
const COLUMNS = 5

/** Enter goes to the same number of the next price: it would publish them all. */
function goOn(event: KeyboardEvent<HTMLElement>) {
  if (event.key !== 'Enter' || !(event.target instanceof HTMLInputElement) || event.nativeEvent.isComposing) return
  event.preventDefault()
  const cells = [...event.currentTarget.querySelectorAll<HTMLInputElement>('.price-cell')]
  const at = cells.indexOf(event.target)
  if (at >= 0) cells[at + COLUMNS]?.focus()
}

/** The next version: the last one, changed in place. The old price stays beside the new one until it is published. */
export function NewBookVersion({ book, customers, onPublished, onDiscarded }: NewBookVersionProps) {
  const t = useText()
  const { dateOnly } = useCrmFormatters()
  const today = useCrmToday()
  const { id, name, currency, version, record_revision } = book
  const { answer: entries, error, reload } = useBookEntries(id, version)
  const draft = useCrmDraft(
    'COMMERCIAL_CONFIGURATION',
    { effectiveFrom: today, effectiveUntil: '', bands: nothing },
    pricesOf(id),
  )
  const { fields, update, request, isChanged, isLocked } = draft
  const { effectiveFrom, effectiveUntil, bands } = fields
  const rows = useMemo(() => toRows(entries ?? [], bands), [entries, bands])
  const { answer: review } = useAnswer(
    () => reviewBookVersion({ book_id: id, __fresh: true }),
    ({ entity }) => entity === 'CrmPriceBook',
    id,
  )
  const fault = useBandFault(rows, fields)

  /** A price that has just been added, for the keyboard to go on there. */
  const wanted = useRef('')
  // A row is drawn again only when it changes itself: there can be thousands, and each key changes one.
  const now = useRef({ bands, rows, update })
  useEffect(() => {
    now.current = { bands, rows, update }
  })
  const editing = useMemo((): BandEditing => {
    const change = (next: (bands: TypedBands, rows: typeof now.current.rows) => TypedBands) =>
      now.current.update('bands', next(now.current.bands, now.current.rows))
    return {
      draw(key, row) {
        if (wanted.current !== key) return
        wanted.current = ''
        const empty = [...row.querySelectorAll<HTMLInputElement>('input:required')].find(({ value }) => !value)
        empty?.focus()
      },
      change: (key, patch) => change((all, shown) => changeBand(all, shown, key, patch)),
      remove: key => change((all, shown) => removeBand(all, shown, key)),
      restore: key => change(all => restoreBand(all, key)),
      add: ({ product }) =>
        change((all, shown) => {
          const added = addBand(all, shown, product.productId)
          wanted.current = added.key
          return added.typed
        }),
    }
  }, [])

  if (error && !entries) return <ErrorNotice error={error} onRetry={reload} />
  if (!entries) return <WaitingRows className="h-row" count={6} />
  const changed = rows.filter(row => row.isChanged).length
  const begun = rows.find(isBegun)
  function addOne(product: RecordOf<'CrmProduct'>) {
    const isThere = rows.some(row => row.now?.productId === product.id)
    const added = isThere ? addBand(bands, rows, product.id) : addProduct(bands, rows, product)
    wanted.current = added.key
    update('bands', added.typed)
  }
  async function publish() {
    const saved = await draft.run(
      publishBookVersion,
      {
        book_id: id,
        revision: record_revision,
        effectiveFrom,
        effectiveUntil: effectiveUntil || null,
        entries: toEntries(rows),
      },
      name,
    )
    if (saved) onPublished(saved.version)
  }
  return (
    <form
      noValidate
      className="contents"
      onSubmit={event => {
        event.preventDefault()
        void publish()
      }}
    >
      <fieldset disabled={isLocked} className="contents">
        <div role="presentation" className="contents" onKeyDown={goOn}>
          <PriceBands
            rows={rows}
            currency={currency}
            editing={editing}
            tools={
              <div className="ms-auto w-[200px] max-md:w-full">
                <ProductPicker onChoose={addOne} />
              </div>
            }
          />
        </div>
      </fieldset>
      <div className="price-publish">
        <GovernanceStatus write={draft} />
        <fieldset disabled={isLocked} className="price-publish-days">
          <CrmDay
            label={t('Counts from')}
            value={effectiveFrom}
            onChange={day => update('effectiveFrom', day || today)}
          />
          <CrmDay label={t('Until')} value={effectiveUntil} onChange={day => update('effectiveUntil', day)} />
        </fieldset>
        <output className="min-w-[200px] flex-1 empty:hidden">
          {fault ??
            (begun
              ? joinFacts([
                  hasWrongPercent(begun) && t('Review the percentage fields'),
                  t('Something is missing at “{0}”', begun.product.productName),
                ])
              : joinFacts([
                  changed && t('Prices that change on {0}: {1}', dateOnly(effectiveFrom), changed),
                  !!changed && !!customers && t('Customers with this book: {0}', customers),
                  !!changed && !!review?.drafts && t('Drafts that may ask for their price again: {0}', review.drafts),
                ]))}
        </output>
        {!request.open && (
          <div className="ms-auto flex gap-md">
            {(isChanged || !!version) && (
              <Button
                type="button"
                variant="ghost"
                disabled={request.isSending}
                onClick={() => {
                  draft.discard()
                  onDiscarded()
                }}
              >
                {isChanged ? t('Discard draft') : t('Cancel')}
              </Button>
            )}
            <Button busy={request.isSending} disabled={!isChanged || !!fault || !!begun}>
              {t('Publish version {0}', version + 1)}
            </Button>
          </div>
        )}
      </div>
    </form>
  )
}
