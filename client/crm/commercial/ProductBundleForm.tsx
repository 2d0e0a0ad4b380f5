import { useText } from '#client/crm/commercial/copy.ts'
import { saveBundle } from '#client/crm/commercial/data.ts'
import { NumberCell } from '#client/crm/commercial/NumberCell.tsx'
import { ProductField } from '#client/crm/commercial/ProductField.tsx'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { MOST_BUNDLED } from '#common/crm/commercial/records.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

interface BundleFormProps {
  /** Missing for a new one. */
  bundle?: RecordOf<'CrmProductBundle'>
  onClose: () => void
}

/** Which products a bundle holds, and how many of each. */
export default function ProductBundleForm({ bundle, onClose }: BundleFormProps) {
  const t = useText()
  const definition = useDefinition('CrmProductBundle', bundle, now => ({
    components: now?.components ?? [{ productId: '', quantity: '1' }],
  }))
  const { components } = definition.fields
  const change = (next: typeof components) => definition.update('components', next)
  return (
    <DefinitionDialog
      title={bundle ? t('Bundle') : t('Create product bundle')}
      definition={definition}
      canSave={components.every(({ productId, quantity }) => productId && Number(quantity) > 0)}
      save={input => definition.request.send(saveBundle, { ...input, components }, input.name)}
      onClose={onClose}
      className="rd-dialog--long md:w-[560px]"
    >
      {components.map((component, at) => {
        const patch = (changes: Partial<typeof component>) =>
          change(components.map((each, place) => (place === at ? { ...each, ...changes } : each)))
        return (
          // oxlint-disable-next-line react/no-array-index-key -- they have no other name, and keep their order
          <div key={at} className="quote-component">
            <ProductField value={component.productId} onChange={productId => patch({ productId })} />
            <NumberCell
              label={t('Units per bundle')}
              hasLabel
              value={component.quantity}
              isFit={isAmount}
              onChange={quantity => patch({ quantity })}
            />
            <RiridaIconButton
              label={t('Remove component')}
              disabled={components.length < 2}
              onClick={() => change(components.filter((_, place) => place !== at))}
            >
              <RiridaTrash size={16} />
            </RiridaIconButton>
          </div>
        )
      })}
      <Button
        type="button"
        variant="outline"
        size="sm"
        className="self-start"
        disabled={components.length >= MOST_BUNDLED}
        onClick={() => change([...components, { productId: '', quantity: '1' }])}
      >
        <RiridaPlus size={14} />
        {t('Add component')}
      </Button>
    </DefinitionDialog>
  )
}
