import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import type { CrmField } from '#common/crm/records/fields.ts'
import { REQUIRED_DEAL_FIELDS } from '#common/crm/sales/playbooks/records.ts'

const isGiven = ({ name }: CrmField) => REQUIRED_DEAL_FIELDS.some(each => each === name)

/** The fields of a deal and its customer that a stage can ask for, as far as the person sees them. */
export function useAskedFields(): readonly CrmField[] {
  const ofDeal = useFields('DEAL')
  const ofCustomer = useFields('CUSTOMER')
  return [...ofDeal.filter(field => !!field.own || isGiven(field)), ...ofCustomer.filter(({ own }) => !!own)].filter(
    ({ type }) => type !== 'formula',
  )
}
