import { useSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { useSimplePages } from '#client/dashboards/shared/useSimplePages.ts'
import type { SimplePage } from '#common/dashboards/simple/widgets.ts'
import { sourcePageScope } from '#common/dashboards/simpleHome.ts'

interface Place {
  workspaceId: string
  /** Its id. */
  pin: string
  /** The simple page on which it stands, or the page of an application. */
  slide?: string | null
  sourcePage?: string | null
}

/** What somebody has pinned there. Whoever has left the simple view has no pins. */
export function usePinnedWidget({ workspaceId, pin, slide, sourcePage }: Place) {
  const { enabled } = useSimpleView()
  const { ready, failed, retry, records, book } = useSimplePages()
  const scope = sourcePage && sourcePageScope(workspaceId, sourcePage)
  const page = scope
    ? (records.find(record => record.scope === scope)?.value as Pick<SimplePage, 'widgets'> | undefined)
    : book.pages.find(({ id }) => id === slide)
  return {
    widget: enabled ? page?.widgets.find(({ id }) => id === pin) : undefined,
    isLoading: enabled && !ready && !failed,
    failed: enabled && failed,
    retry,
  }
}
