import { createBatches } from '#client/core/data/createBatches.ts'
import { recordStore } from '#client/core/data/records.ts'
import type { RecordOf } from '#common/core/records.ts'

const useName = createBatches((ids, workspace) => {
  const list = recordStore.open('CrmCustomer', { query: { id: [...ids] }, limit: ids.length }, workspace)
  const find = (id: string) => (list.getState().records as RecordOf<'CrmCustomer'>[]).find(each => each.id === id)?.name
  return { subscribe: list.subscribe, find }
})

/** What a customer is called, or an empty text until that is known. */
export const useCustomerName = (id: string) => useName(id) ?? ''
