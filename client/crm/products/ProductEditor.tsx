/*
 * Shows the form for adding or changing a product and saves it through a draft. The product as it
 * stands is turned into form values, the draft lays the person's edits over them, and each input
 * reads from `fields` and writes through `replace`. Saving sends the whole form for a new product,
 * but just the changes for an existing one. The draft also tells whether anything is changed and
 * whether somebody else has been at the same fields.
 */
import { useRecord } from '#client/core/data/useRecord.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/products/copy.ts'
import { saveProduct } from '#client/crm/products/data.ts'
import { ProductUnitConversionsEditor } from '#client/crm/products/ProductUnitConversionsEditor.tsx'
import { AmountField } from '#client/crm/records/shared/fields/AmountField.tsx'
import { useUsualCurrency } from '#client/crm/records/shared/useUsualCurrency.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { productKindLabel } from '#common/crm/products/productKindLabel.ts'
import { isSameProductUnit, USUAL_QUANTITY_DECIMALS } from '#common/crm/products/units.ts'

interface ProductEditorProps {
  /** Missing for a new one. */
  product?: RecordOf<'CrmProduct'>
  /**
   * Called with the product as the server returned it, once saving has succeeded, so a caller can
   * use the id of a new one.
   */
  onSaved?: (product: RecordOf<'CrmProduct'>) => void
  onClose: () => void
}

/** Radix knows no item without a value. */
const NONE = '*'

/**
 * Fills the gaps with `??` and not `||`, so that a stored false or an empty text stays as it is: a
 * product with `saleEnabled` false opens unticked, while a new one starts for sale and not for
 * purchase. Amounts are texts, hence '0'. The usual currency counts just where the product brings
 * none.
 */
const toForm = (product: RecordOf<'CrmProduct'> | undefined, usual: string) => ({
  name: product?.name ?? '',
  code: product?.code ?? '',
  unitPrice: product?.unitPrice ?? '0',
  currency: product?.currency ?? usual,
  unit: product?.unit ?? '',
  quantityDecimals: product?.quantityDecimals ?? USUAL_QUANTITY_DECIMALS,
  unitConversions: product?.unitConversions ?? [],
  kind: product?.kind ?? null,
  saleEnabled: product?.saleEnabled ?? true,
  purchaseEnabled: product?.purchaseEnabled ?? false,
  brand: product?.brand ?? '',
  origin: product?.origin ?? '',
  description: product?.description ?? '',
})

/** What a product is called, what it costs, and what for it is used. */
export default function ProductEditor({ product: opened, onSaved, onClose }: ProductEditorProps) {
  const t = useText()
  const { language } = useLanguage()
  // Until the record has been read, the product that was handed in stands in for it, so the form
  // is filled from the start. For a new product both are undefined, and that is how the rest of
  // the component tells adding from editing.
  const { record: product = opened } = useRecord('CrmProduct', opened?.id)
  // The form values are made from the live record at each drawing, so the draft can be held
  // against what is saved by now and not just against what was opened. The id keeps drafts of
  // different products apart; a new product has none.
  const draft = useCrmDraft('CRM_PRODUCT', toForm(product, useUsualCurrency(!product)), product?.id)
  const { fields, changes, isChanged, replace } = draft
  // Gives a text input its value, its limit and its handler in one go, to be spread into it. The
  // limit is 200 characters unless the caller sets another, such as 60 for the code and 40 for the
  // unit.
  const text = (name: 'name' | 'code' | 'unit' | 'brand' | 'origin', most = 200) => ({
    value: fields[name],
    maxLength: most,
    // The computed key makes a change to one input touch that field alone.
    onChange: ({ target }: { target: HTMLInputElement }) => replace({ [name]: target.value }),
  })
  // Held against the saved unit, so typing the old one again takes the hint away. A new product
  // has no prices in price books to lose and never shows it.
  const isOtherUnit = product && !isSameProductUnit(product.unit, fields.unit)
  // True for an empty list, as a product needs no other units. A row with a blank unit or without
  // a factor blocks saving until it is filled in or removed.
  const areWhole = fields.unitConversions.every(({ unit, factor }) => unit.trim() && factor)
  async function save() {
    // Turning the price of the product "door" from 9 to 10 sends its id, its revision, `unitPrice`
    // "10" and the name "Door", and leaves the other fields out. The name is put in last, changed
    // or not. The revision is that of the live record, not of the product as it was opened.
    const asked = product
      ? { product_id: product.id, revision: product.record_revision, ...changes, name: fields.name }
      : fields
    // If sending fails, this throws and `onSaved` is not reached.
    const saved = await draft.request.send(saveProduct, asked, fields.name)
    onSaved?.(saved)
  }
  // Saving takes a name that is more than spaces, complete unit conversions and, for an existing
  // product, at least one change. A new one may be saved with its defaults. Discarding is offered
  // just while there is something to discard.
  return (
    <DraftDialog
      title={product ? t('Edit product') : t('Add product')}
      saveLabel={t('Save')}
      canSave={!!fields.name.trim() && areWhole && (isChanged || !product)}
      className="md:w-[520px]"
      draft={draft}
      save={save}
      onClose={onClose}
      otherAction={isChanged ? { label: t('Discard draft'), does: () => draft.discard() } : undefined}
    >
      {draft.overtaken.length > 0 && (
        <Notice>{t('Somebody else has changed this too. If you save, yours replaces it.')}</Notice>
      )}
      <div className="grid gap-lg md:grid-cols-2">
        <FormField label={t('Name')} className="md:col-span-2">
          <Input
            // oxlint-disable-next-line jsx-a11y/no-autofocus -- a new one begins with its name
            autoFocus={!product}
            dir="auto"
            {...text('name')}
          />
        </FormField>
        <FormField label={t('Code')}>
          <Input dir="ltr" {...text('code', 60)} />
        </FormField>
        <ChoiceField
          label={t('Kind')}
          value={fields.kind ?? NONE}
          onChange={kind => replace({ kind: kind === NONE ? null : kind })}
          options={[
            [NONE, productKindLabel(null, language)],
            ['GOODS', productKindLabel('GOODS', language)],
            ['SERVICE', productKindLabel('SERVICE', language)],
          ]}
        />
        <AmountField
          label={t('Price')}
          amount={fields.unitPrice}
          onAmount={unitPrice => replace({ unitPrice })}
          currency={fields.currency}
          onCurrency={currency => replace({ currency })}
        />
        <FormField
          label={t('Unit')}
          hint={isOtherUnit && t('With another unit, the prices of this product in price books end.')}
        >
          <Input dir="auto" placeholder={t('Such as piece or hour')} {...text('unit', 40)} />
        </FormField>
        <ProductUnitConversionsEditor fields={fields} update={replace} />
        <FormField label={t('Brand')}>
          <Input dir="auto" {...text('brand')} />
        </FormField>
        <FormField label={t('Origin')}>
          <Input dir="auto" {...text('origin')} />
        </FormField>
        <Checkbox checked={fields.saleEnabled} onCheckedChange={saleEnabled => replace({ saleEnabled })}>
          {t('For sale')}
        </Checkbox>
        <Checkbox checked={fields.purchaseEnabled} onCheckedChange={purchaseEnabled => replace({ purchaseEnabled })}>
          {t('For purchase')}
        </Checkbox>
        <FormField label={t('Description')} className="md:col-span-2">
          <Textarea
            dir="auto"
            rows={3}
            maxLength={4000}
            value={fields.description}
            onChange={event => replace({ description: event.target.value })}
          />
        </FormField>
      </div>
    </DraftDialog>
  )
}
