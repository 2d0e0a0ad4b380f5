import { useSearchParams } from 'react-router'

const idOf = (text: string | null) => (text && /^[\w~-]{1,191}$/.test(text) ? text : undefined)

/** Which campaign the address names, and which run and message of it. */
export function useCampaignPlace() {
  const [address] = useSearchParams()
  const campaign = idOf(address.get('campaign'))
  const run = campaign && idOf(address.get('run'))
  const message = run && idOf(address.get('message'))
  return { campaign, run, message, tab: address.get('tab') ?? undefined }
}
