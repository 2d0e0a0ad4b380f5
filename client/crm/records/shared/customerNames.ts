import { createBatches } from '#client/core/data/createBatches.ts'
import { recordStore } from '#client/core/data/records.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { RecordOf } from '#common/core/records.ts'
import { nameOfCustomer } from '#common/crm/customers/records.ts'

const useProfile = createBatches((ids, workspace) => {
  const list = recordStore.open('CrmCustomer', { query: { id: [...ids] }, limit: ids.length }, workspace)
  const find = (id: string) => (list.getState().records as RecordOf<'CrmCustomer'>[]).find(each => each.id === id)
  return { subscribe: list.subscribe, find }
})

/** What a customer is called, by the id of any of their profiles, or an empty text until that is known. */
export function useCustomerName(id: string) {
  const profile = useProfile(id)
  const canonical = useProfile(profile?.canonical_id ?? id)
  const { language } = useLanguage()
  const customer = canonical ?? profile
  return customer ? nameOfCustomer(customer, language) : ''
}
