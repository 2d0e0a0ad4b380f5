/*
 * Shows a single product with its price, units, uses and description, followed by the values of
 * the workspace's own properties. It reads the record by id and draws a waiting or missing page
 * until there is one. Whoever may configure can edit the product in a dialog or archive and
 * restore it right here. Both go through `saveProduct`, and the page draws from the record, not
 * from a copy of its own.
 */
import '#client/crm/records/shared/CrmPaper.css'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/products/copy.ts'
import { saveProduct } from '#client/crm/products/data.ts'
import { openProductEditor } from '#client/crm/products/openProductEditor.ts'
import { ProductUnitSummary } from '#client/crm/products/shared/ProductUnitSummary.tsx'
import { PropertyValues } from '#client/crm/properties/shared/PropertyValues.tsx'
import { CrmFacts, Fact } from '#client/crm/records/shared/CrmFacts.tsx'
import { MissingPaper, WaitingPaper } from '#client/crm/records/shared/CrmPaper.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { productKindLabel } from '#common/crm/products/productKindLabel.ts'

/** A product: what it costs, and all that the workspace has thought of for it. */
export default function ProductPage({ id }: { id: string }) {
  const t = useText()
  const { language } = useLanguage()
  const { money, decimal } = useCrmFormatters()
  // Hides the buttons for archiving and editing; the facts themselves are shown either way.
  const mayConfigure = useCrmGate().access?.capabilities.configure
  const { known: product, isLoading, error, reload } = useRecord('CrmProduct', id)
  // The id is part of the name, so archiving one product is kept apart from archiving another. The
  // same `write` locks the button and feeds the status shown under the header, which is how the
  // person learns what became of it.
  const write = useGovernanceWrite('CRM_PRODUCT', `archive ${id}`)
  // Asks for the product first and for loading second, so a page that already has its product is
  // not replaced by the waiting one when it is read again. The error is passed on for the case
  // that reading failed. The hooks above must all stay before this return.
  if (!product)
    return isLoading ? <WaitingPaper /> : <MissingPaper kind="CrmProduct" id={id} error={error} reload={reload} />
  // Archiving sends the opposite of `archived`: a product in use goes out with true, an archived
  // one with false, which restores it. The revision and the name go along, as they do when the
  // editor saves, and everything else is left out of the request.
  const { name, code, unit, unitPrice, currency, kind, archived, brand, origin, description, record_revision } = product
  // Formatted once for both forms of the price fact: with a unit it is set into a phrase such as
  // "9 per piece", without one it stands alone and finds its own direction.
  const price = money(unitPrice, currency)
  // Holds false for a use that does not apply; these are filtered out before joining. With both
  // uses the fact reads "For sale · For purchase", with neither it is empty.
  const uses = [product.saleEnabled && t('For sale'), product.purchaseEnabled && t('For purchase')]
  // Each other unit is spelled out against the product's main one: a box with the factor 12 on a
  // product counted in pieces reads "1 box = 12 piece". The description keeps its line breaks and
  // is left out when empty. The property values at the end need just the kind and the id, and not
  // the product read here.
  return (
    <AppPage>
      <CrmPageHeader
        title={<bdi>{name}</bdi>}
        meta={archived && <Badge variant="secondary">{t('Archived')}</Badge>}
        actions={
          mayConfigure && (
            <>
              <Button
                variant="ghost"
                disabled={write.isLocked}
                onClick={() =>
                  void write.run(
                    saveProduct,
                    { product_id: id, revision: record_revision, name, archived: !archived },
                    name,
                  )
                }
              >
                {archived ? t('Restore') : t('Archive')}
              </Button>
              <Button onClick={() => openProductEditor({ product })}>{t('Edit')}</Button>
            </>
          )
        }
      />
      <GovernanceStatus write={write} />
      <CrmFacts>
        <dl>
          <Fact name={t('Price')}>
            <div>
              <b dir={unit ? undefined : 'auto'}>{unit ? t('{0} per {1}', price, unit) : price}</b>
              <ProductUnitSummary product={product} />
            </div>
          </Fact>
          <Fact name={t('Code')}>
            <bdi dir="ltr">{code}</bdi>
          </Fact>
          <Fact name={t('Kind')}>{productKindLabel(kind, language)}</Fact>
          <Fact name={t('Other units')}>
            {product.unitConversions?.map(each => (
              <span key={each.unit} dir="auto" className="block">
                {t('1 {0} = {1} {2}', each.unit, decimal(each.factor), unit)}
              </span>
            ))}
          </Fact>
        </dl>
        <dl>
          <Fact name={t('Use')}>{uses.filter(Boolean).join(' · ')}</Fact>
          <Fact name={t('Brand')}>
            <bdi>{brand}</bdi>
          </Fact>
          <Fact name={t('Origin')}>
            <bdi>{origin}</bdi>
          </Fact>
        </dl>
      </CrmFacts>
      {description && (
        <p className="py-md whitespace-pre-wrap" dir="auto">
          {description}
        </p>
      )}
      <PropertyValues target_kind="CrmProduct" target_id={id} />
    </AppPage>
  )
}
