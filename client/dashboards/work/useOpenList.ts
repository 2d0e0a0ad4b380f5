import { usePlaces } from '#client/ui/destination/usePlaces.ts'

/** The list to which figures are narrowed, or "" for all work: also once it is gone, or closed to the person. */
export function useOpenList(chosen: string) {
  const { lists, isLoading, error } = usePlaces()
  return isLoading || error || lists.some(({ id }) => id === chosen) ? chosen : ''
}
