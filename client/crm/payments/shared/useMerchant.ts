import { useRecords } from '#client/core/data/useRecords.ts'

/** The account at the gateway at which customers pay now, for those who look after payments. */
export function useMerchant() {
  const { records, isLoading, error, reload } = useRecords('MerchantConnection', {
    query: { is_replaced: false },
    limit: 1,
  })
  const [merchant] = records
  return { merchant, isMissing: !merchant && !isLoading && !error, error, reload }
}
