import { createBatches } from '#client/core/data/createBatches.ts'
import { recordStore } from '#client/core/data/records.ts'
import type { RecordOf } from '#common/core/records.ts'

type Buyer = RecordOf<'CrmStoreBuyer'>

const keyOf = ({ connection_id, buyer_id }: Pick<Buyer, 'connection_id' | 'buyer_id'>) => `${buyer_id} ${connection_id}`

const useFound = createBatches((keys, workspace) => {
  const buyer_id = [...new Set(keys.map(key => key.split(' ', 1)[0]!))]
  // Another shop can have given somebody the same number.
  const list = recordStore.open('CrmStoreBuyer', { query: { buyer_id }, limit: 500 }, workspace)
  function find(key: string) {
    const { records, isLoading } = list.getState()
    const found = (records as Buyer[]).find(each => keyOf(each) === key)
    return found ?? (isLoading ? undefined : null)
  }
  return { subscribe: list.subscribe, find }
})

/** Which customer of ours somebody is in a shop: null if nobody has said so, and undefined until that is known. */
export const useStoreBuyer = (connection_id: string, buyer_id: string) => useFound(keyOf({ connection_id, buyer_id }))
