import { useText } from '#client/chat/copy.ts'

/** What a post can be, by what is stored. */
export function usePostKinds() {
  const t = useText()
  return { UPDATE: t('Update'), ANNOUNCEMENT: t('Announcement'), NEWS: t('News') }
}
