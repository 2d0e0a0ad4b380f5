import { useText } from '#client/forms/lists/copy.ts'

/** Says of how many people nobody wants a form any more that takes no answers. */
export function useRequestsEnd() {
  const t = useText()
  return (requests: number) =>
    requests === 1
      ? t('One person was asked to fill it in and has not yet. That request ends.')
      : t('{0} requests to fill it in are still open. They end.', requests)
}
