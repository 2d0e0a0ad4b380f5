import { usePreference } from '#client/core/device/usePreference.ts'
import { readPageSize } from '#common/people/pageSizes.ts'

/** How many rows a list shows at once: what the person has chosen for it on this device, or else what the workspace has. */
export function usePageSize(scope: string, usual: number) {
  const [chosen, setChosen] = usePreference(`ririda:attendance-page-size:${scope}`, readPageSize)
  return [chosen ?? usual, (size: number) => setChosen(() => size)] as const
}
