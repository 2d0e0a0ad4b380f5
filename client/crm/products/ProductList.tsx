/*
 * Lists products by name, with a search, filters for kind, use, archive and category, and ways to
 * add, import and export. The controls hold their own state, from which `filters` is built once at
 * each drawing. The list, the export and the category counts all start from that object, so they
 * speak of the same products. The category is kept apart, as the counts must not depend on it, and
 * joins the list and the export as `marks`. Where no rows come back, `nothing` decides what to say
 * about it.
 */
import { useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { openBundles } from '#client/crm/commercial/shared/openBundles.ts'
import { CrmExportDialog } from '#client/crm/exports/shared/CrmExportDialog.tsx'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { ImportLink } from '#client/crm/imports/shared/ImportLink.tsx'
import { type CategoryFilter, marksOfCategory } from '#client/crm/products/categoryFilter.ts'
import { useText } from '#client/crm/products/copy.ts'
import { openProductEditor } from '#client/crm/products/openProductEditor.ts'
import { ProductCategoryFilter } from '#client/crm/products/ProductCategoryFilter.tsx'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaPackage } from '#client/ui/icons/RiridaPackage.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import { RowTable } from '#client/ui/table/RowTable.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'
import type { ProductFilters } from '#common/crm/products/functions.ts'
import { productKindLabel } from '#common/crm/products/productKindLabel.ts'
import { PRODUCT_KINDS, type ProductKind } from '#common/crm/products/records.ts'

/**
 * Stands for no limit in both selects. It must never get into the query, so each use of `kind` and
 * `use` checks for it or for a specific value.
 */
const ALL = '*'

/**
 * Kept outside the component so that the long list gets the same function at each drawing.
 */
const drawRow = (product: RecordOf<'CrmProduct'>) => <ProductRow key={product.id} product={product} />

/** All that the workspace sells and buys. */
export default function ProductList() {
  const t = useText()
  const { language } = useLanguage()
  const { open } = useCrmPage()
  const isPhone = usePhoneLayout()
  // Decides whether adding, importing and bundles are offered. Without access to read it is
  // undefined, and they stay hidden.
  const mayConfigure = useCrmGate().access?.capabilities.configure
  // What stands in the input, spaces included. The query goes by `text` below, which can lag
  // behind it.
  const [typed, setTyped] = useState('')
  const [kind, setKind] = useState(ALL)
  const [use, setUse] = useState(ALL)
  const [archived, setArchived] = useState(false)
  // Undefined means no category filter. The filter component hands over whole filters and
  // undefined for clearing, so the setter can be passed to it as it is.
  const [category, setCategory] = useState<CategoryFilter>()
  // Trimmed first, so a space at the end does not count as another search. Nothing but spaces
  // becomes an empty text and then undefined, which is no search at all.
  const text = useSettled(typed.trim(), 250) || undefined
  // A condition that does not hold spreads false, which adds no key. Goods for sale come out as {
  // text: undefined, archived: false, kind: 'GOODS', saleEnabled: true }. Choosing a use asks for
  // its own flag and says nothing about the other, so a product both sold and bought fits either
  // choice. `archived` is sent even when false: the list shows either archived products or the
  // others.
  const filters: ProductFilters = {
    text,
    archived,
    ...(kind !== ALL && { kind: kind as ProductKind }),
    ...(use === 'SALE' && { saleEnabled: true }),
    ...(use === 'PURCHASE' && { purchaseEnabled: true }),
  }
  // `useRecords` takes the search beside the query, so it must not be in there a second time as a
  // plain field.
  const { text: _text, ...query } = filters
  // The rows come in portions of 50, and the list asks for more as its end comes near. Anything a
  // row is to show has to be part of the "row" projection.
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords('CrmProduct', {
    query,
    text,
    ...(category && { marks: marksOfCategory(category) }),
    sort: 'name',
    projection: 'row',
    limit: 50,
  })
  // Tells an empty result of a search from an empty catalogue, and words the summary of the
  // export. It looks at the settled text, the one the records were asked with, not at what is
  // being typed.
  const isNarrowed = !!text || archived || kind !== ALL || use !== ALL || !!category
  // Leads straight to the page of the new product once it has been saved, using the id the server
  // gave it.
  const add = () => openProductEditor({ onSaved: ({ id }) => open({ section: 'products', record: id }) })

  // Called when there are no rows. The order matters: as long as the reading is under way or has
  // failed, an empty list proves nothing, so neither of the two empty states may be shown yet.
  // After that, filters are the likelier reason and come before the invitation to add something.
  function nothing() {
    if (isLoading || error) return <UnreadRecords error={error} reload={reload} />
    if (isNarrowed)
      return (
        <AppEmptyState
          title={t('No product fits these filters')}
          action={
            <Button
              variant="secondary"
              onClick={() => {
                // All five have to go back, as one left over would keep the list narrowed. The
                // search follows a moment later, when the emptied input has settled.
                setTyped('')
                setKind(ALL)
                setUse(ALL)
                setArchived(false)
                setCategory(undefined)
              }}
            >
              {t('Clear filters')}
            </Button>
          }
        />
      )
    // Whoever may not configure gets the words without the buttons.
    return (
      <AppEmptyState
        title={t('No products yet')}
        description={t('What you sell and buy, with its price and your own categories.')}
        action={
          mayConfigure && (
            <div className="flex flex-wrap justify-center gap-sm">
              <Button onClick={add}>{t('Add product')}</Button>
              <ImportLink isWhole />
            </div>
          )
        }
      />
    )
  }
  // Rows that are there stay on screen even while more are loading or after an error, because
  // `nothing` is asked just when there are none. The tracks must match the cells of `ProductRow`:
  // four on a wide screen, and two on a phone, where code and kind are hidden.
  return (
    <AppPage>
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('products'))}
        actions={
          <>
            <CrmExportDialog
              definition={{
                source: 'PRODUCTS',
                products: { ...filters, ...(category && { marks: marksOfCategory(category) }) },
              }}
              filterSummary={[
                { label: t('Products'), value: isNarrowed ? t('Those that fit these filters') : t('All products') },
              ]}
            />
            {mayConfigure && (
              <>
                <ImportLink />
                <Button variant="ghost" onClick={() => openBundles({})}>
                  {t('Bundles')}
                </Button>
                <Button onClick={add}>
                  <RiridaPlus size={16} />
                  {t('Add product')}
                </Button>
              </>
            )}
          </>
        }
      />
      <div className="flex flex-wrap items-center gap-sm">
        <div className="w-[260px] max-md:w-full">
          <RiridaSearchInput
            aria-label={t('Search products')}
            placeholder={t('Search products')}
            value={typed}
            onChange={event => setTyped(event.target.value)}
          />
        </div>
        <Select value={kind} onValueChange={setKind}>
          <SelectTrigger aria-label={t('Kind')} className="w-auto">
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value={ALL}>{t('All kinds')}</SelectItem>
            {PRODUCT_KINDS.map(each => (
              <SelectItem key={each} value={each}>
                {productKindLabel(each, language)}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
        <Select value={use} onValueChange={setUse}>
          <SelectTrigger aria-label={t('Use')} className="w-auto">
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value={ALL}>{t('Any use')}</SelectItem>
            <SelectItem value="SALE">{t('For sale')}</SelectItem>
            <SelectItem value="PURCHASE">{t('For purchase')}</SelectItem>
          </SelectContent>
        </Select>
        <Chip aria-pressed={archived} onClick={() => setArchived(!archived)}>
          {t('Archived')}
        </Chip>
      </div>
      <ProductCategoryFilter catalogueFilters={filters} applied={category} onApply={setCategory} />
      {records.length ? (
        <RowTable
          tracks={
            isPhone ? 'minmax(0, 1fr) max-content' : 'minmax(0, 3fr) minmax(0, 1fr) minmax(0, 1fr) minmax(0, 1.4fr)'
          }
        >
          <LongList as="ul" rows={records} rowHeight="var(--table-row-h)" onNearEnd={hasMore ? loadMore : undefined}>
            {drawRow}
          </LongList>
        </RowTable>
      ) : (
        nothing()
      )}
    </AppPage>
  )
}

/**
 * One line of the list: name, code, kind and price, in the order of the tracks set above. There is
 * no header row, so the code and the price carry a label for screen readers.
 */
function ProductRow({ product }: { product: RecordOf<'CrmProduct'> }) {
  const t = useText()
  const { language } = useLanguage()
  const { money } = useCrmFormatters()
  // Reading another field here means making sure that the "row" projection brings it.
  const { id, name, code, kind, unitPrice, currency } = product
  // The cells for code and kind are drawn even when empty, or the price would slip into their
  // track. Code and price are held left to right whatever the language of the page, while the name
  // follows its own letters.
  return (
    <li className="row-table-row">
      <div className="row-table-name">
        <span className="row-table-ring">
          <RiridaPackage size={16} />
        </span>
        <Link to={createPageUrl('CRM', { section: 'products', record: id })} dir="auto" className="row-table-title">
          {name}
        </Link>
      </div>
      <span className="max-md:hidden">
        <span className="sr-only">{t('Code')}: </span>
        <bdi dir="ltr">{code}</bdi>
      </span>
      <span className="max-md:hidden">{kind && productKindLabel(kind, language)}</span>
      <span className="ltr:justify-end">
        <span className="sr-only">{t('Price')}: </span>
        <bdi dir="ltr">{money(unitPrice, currency)}</bdi>
      </span>
    </li>
  )
}
