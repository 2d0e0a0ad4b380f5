/*
 * Shows the connected shops as cards and, below them, the orders of one shop. The list of shops
 * decides between three views: not read yet, none connected, or the full page. The choice of shop
 * is kept as an id and looked up in the present list at each render, so the page works with the
 * newest record of it. Adding and editing are there only for those who may configure the CRM.
 */
import '#client/crm/market/market.css'
import { useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { CommerceOrdersPanel } from '#client/crm/market/commerce/CommerceOrdersPanel.tsx'
import { openCommerceEditor } from '#client/crm/market/commerce/openCommerce.ts'
import { useText } from '#client/crm/market/copy.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

/** The shops that tell of their orders, and these orders. */
export function CommerceConnectionsTab() {
  const t = useText()
  const { access } = useCrmGate()
  // Missing access counts as no, so the buttons for configuring stay away until the right is
  // known.
  const mayConfigure = !!access?.capabilities.configure
  const { records: shops, isLoading, error, reload } = useRecords('CrmCommerceConnection', { sort: 'created_date' })
  const [chosen, setChosen] = useState('')
  // Without a choice, or when the chosen shop has left the list, the first one by the sort above
  // stands in. With shops A and B and B chosen, B shows; should B go, A takes its place. This is
  // undefined only for an empty list.
  const shop = shops.find(({ id }) => id === chosen) ?? shops[0]
  // False for those who may not configure, so it serves below both as the button and as the
  // condition for its wrapper.
  const add = mayConfigure && (
    <Button variant="secondary" onClick={() => openCommerceEditor({})}>
      <RiridaPlus size={16} aria-hidden />
      {t('Connect a shop')}
    </Button>
  )
  // Has to come before the check for a missing shop: a list that is empty because it still loads
  // or has failed would otherwise be presented as “no shop is connected”. Once there are shops, an
  // error no longer hides them and shows as a notice above them instead.
  if (!shops.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  if (!shop)
    return (
      <AppEmptyState
        illustration={<EmptyListDrawing />}
        title={t('No shop is connected yet')}
        description={
          mayConfigure
            ? t('A WooCommerce shop tells of its orders here, and you see which customers they come from.')
            : t('Whoever configures the CRM can connect one.')
        }
        action={add}
      />
    )
  // The orders panel has the shop's id as its key, so choosing another shop mounts it anew and
  // nothing it held for the former one carries over. The field for choosing appears only from two
  // shops on, and the link to accounting only for those with that capability.
  return (
    <div className="grid gap-xl">
      <ErrorNotice error={error} onRetry={reload} />
      <p className="max-w-[720px] text-muted">
        {t(
          'WooCommerce order references are read only. Payment references connect to original Accounting observations; store “paid” status does not establish collected cash.',
        )}{' '}
        {access?.capabilities.accounting && (
          <Link className="text-primary underline" to={createPageUrl('CRM', { section: 'accounting' })}>
            {t('Native payment and invoice connections')}
          </Link>
        )}
      </p>
      <ul className="market-cards">
        {shops.map(each => (
          <ShopCard key={each.id} shop={each} canEdit={mayConfigure} />
        ))}
      </ul>
      {add && <div>{add}</div>}
      <CommerceOrdersPanel
        key={shop.id}
        shop={shop}
        choice={
          shops.length > 1 && (
            <ChoiceField
              label={t('Original connection')}
              value={shop.id}
              onChange={setChosen}
              options={shops.map(({ id, name }) => [id, name] as const)}
              className="w-[240px]"
            />
          )
        }
      />
    </div>
  )
}

/**
 * One shop with its state, its address and, for those who may edit, the way into the editor. The
 * webhook address is made from the origin at which this page is open and the shop's id, so each
 * shop has its own. It is left out for archived shops, and focusing the field selects it whole,
 * ready to be copied.
 */
function ShopCard({ shop, canEdit }: { shop: RecordOf<'CrmCommerceConnection'>; canEdit: boolean }) {
  const t = useText()
  // Being archived goes before being enabled in the line of facts: a shop that is both reads
  // “Archived”, not “Accepting observations”. “Paused” is left for one that is neither.
  const { id, name, enabled, storeOrigin, archived } = shop
  return (
    <li aria-label={name}>
      <div className="flex items-start gap-md">
        <div className="min-w-0 flex-1">
          <h2 className="type-h3">
            <bdi>{name}</bdi>
          </h2>
          <p className="text-muted">
            {joinFacts([
              archived ? t('Archived') : enabled ? t('Accepting observations') : t('Paused'),
              t('Real provider qualification still required'),
            ])}
          </p>
          <a href={storeOrigin} target="_blank" rel="noreferrer" dir="ltr" className="break-all underline">
            {storeOrigin}
          </a>
        </div>
        {canEdit && (
          <Button size="sm" variant="outline" onClick={() => openCommerceEditor({ connection: shop })}>
            {t('Review and edit')}
          </Button>
        )}
      </div>
      {canEdit && !archived && (
        <FormField
          label={t('Native signed webhook endpoint')}
          hint={t(
            'Enter it in the shop under WooCommerce → Settings → Advanced → Webhooks, once for “Order created” and once for “Order updated”.',
          )}
        >
          <Input
            dir="ltr"
            readOnly
            value={`${window.location.origin}/api/crm/shops/${id}`}
            onFocus={event => event.currentTarget.select()}
          />
        </FormField>
      )}
    </li>
  )
}
