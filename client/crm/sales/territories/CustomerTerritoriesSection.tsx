import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { CrmFacts, Fact } from '#client/crm/records/shared/CrmFacts.tsx'
import { FieldText } from '#client/crm/records/shared/fields/FieldText.tsx'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { useCustomerDefinitions } from '#client/crm/sales/shared/useCustomerDefinitions.ts'
import { useText } from '#client/crm/sales/territories/copy.ts'
import { openCustomerAssignment } from '#client/crm/sales/territories/openTerritories.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { CrmField } from '#common/crm/records/fields.ts'

/** In one column stands the territory, and when it counts. */
const isOfTerritory = ({ type }: CrmField) => type === 'territory' || type === 'day'

/** How far a customer is, and who answers for them. Nothing of it shows where a workspace has neither stages nor territories. */
export default function CustomerTerritoriesSection({ customer, canEdit }: CustomerSectionProps) {
  const t = useText()
  const { titleOf } = useFieldWords()
  const stages = useCustomerDefinitions('CrmLifecycleStage')
  const territories = useCustomerDefinitions('CrmTerritory')
  const isWaiting = stages.from.isLoading || territories.from.isLoading
  const fields = useFields('CUSTOMER').filter(({ uses }) => uses.includes('assigned'))
  const filled = fields.filter(({ name }) => customer[name as 'territory_id'])
  const isOffered = [...stages.definitions, ...territories.definitions].some(({ current }) => current)
  if (!isWaiting && !filled.length && (!isOffered || !canEdit)) return null
  return (
    <RecordBlock
      title={t('Lifecycle and territory')}
      isWaiting={isWaiting}
      actions={
        canEdit &&
        fields.some(({ isLocked }) => !isLocked) && (
          <RiridaIconButton
            label={t('Change lifecycle and territory')}
            onClick={() => openCustomerAssignment({ customer_id: customer.id })}
          >
            <RiridaPencil size={14} />
          </RiridaIconButton>
        )
      }
    >
      {filled.length > 0 && (
        <CrmFacts>
          {[false, true].map(isRight => (
            <dl key={String(isRight)}>
              {filled
                .filter(field => isOfTerritory(field) === isRight)
                .map(field => (
                  <Fact key={field.name} name={titleOf(field)}>
                    <FieldText field={field} value={customer[field.name as 'territory_id']} />
                  </Fact>
                ))}
            </dl>
          ))}
        </CrmFacts>
      )}
    </RecordBlock>
  )
}
