import { useState } from 'react'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import { useSimplePages } from '#client/dashboards/shared/useSimplePages.ts'
import { useText } from '#client/dashboards/simple/copy.ts'
import type { SimplePage } from '#common/dashboards/simple/widgets.ts'

/**
 * The pages as they were when somebody began to change them. If they have changed elsewhere since, nothing is saved over that:
 * then `isStale`, and only beginning anew leads on.
 */
export function useBookAtOpening() {
  const t = useText()
  const now = useSimplePages()
  const [opened, setOpened] = useState(now)
  if (!opened.ready && now.ready) setOpened(now) // before that, nobody has seen any pages
  const [isStale, setIsStale] = useState(false)
  return {
    ...opened,
    failed: now.failed,
    goSlide: now.goSlide,
    isStale,
    save: async (pages: SimplePage[], sources?: Parameters<typeof now.savePages>[2]) => {
      try {
        await now.savePages(pages, opened.book.revision, sources)
      } catch (error) {
        if (refusalStatus(error) !== 409) throw error
        setIsStale(true)
        throw new Error(
          t('Your pages were changed in another window, so this was not saved. Close it, and begin again.'),
        )
      }
    },
  }
}
