import { useText } from '#client/documents/shared/copy.ts'

/** Says how much goes with something that is deleted, though whoever does that doesn't see it. */
export function useClosedNote() {
  const t = useText()
  return (count: number) =>
    count === 1
      ? t('1 private item of others, which you cannot open, goes with it.')
      : count > 1 && t('{0} private items of others, which you cannot open, go with it.', count)
}
