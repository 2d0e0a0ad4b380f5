import { useMemo, useSyncExternalStore } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createListeners } from '#client/core/createListeners.ts'
import { tabStorage } from '#client/core/session/deviceStorage.ts'
import {
  saveSimpleView,
  type SimpleViewContent,
  useSimpleViewRecords,
} from '#client/dashboards/shared/useSimpleViewRecords.ts'
import { HOME_PAGE } from '#common/dashboards/simple/limits.ts'
import type { SimplePage, SimplePagesRecord } from '#common/dashboards/simple/widgets.ts'
import { availableHomeWidgets, defaultHomeWidgets } from '#common/dashboards/simpleHome.ts'

const flips = createListeners()
const shownKey = (workspaceId: string) => `ririda:simple-page:${workspaceId}`

const firstPages: SimplePage[] = [{ id: HOME_PAGE, title: '', hidden: false, widgets: [...defaultHomeWidgets] }]

/** The pages of the simple view in the open workspace, and which of them this tab shows. */
export function useSimplePages() {
  const access = useWorkspaceAccess()
  const workspaceId = access.workspace?.id ?? ''
  const { records, ready, failed, retry } = useSimpleViewRecords()

  const scope = `dashboard-${workspaceId}`
  const book = useMemo((): SimplePagesRecord => {
    const stored = records.find(record => record.scope === scope)
    const { pages = firstPages } = (stored?.value ?? {}) as { pages?: SimplePage[] }
    return { scope, revision: stored?.revision ?? 0, pages }
  }, [records, scope])
  const shown = useSyncExternalStore(flips.subscribe, () => tabStorage.get(shownKey(workspaceId)))

  return {
    /** Nothing of `book` is certain before. */
    ready: ready && !!workspaceId,
    failed,
    retry,
    records,
    book,
    /** The page that is shown. */
    slide: book.pages.find(({ id }) => id === shown) ?? book.pages[0]!,
    /** Shows another page, or the first one if it is gone. */
    goSlide: (id: string) => {
      tabStorage.set(shownKey(workspaceId), id)
      flips.tell()
    },
    /** `revision` is that of the book from which the pages were made. Rejects with status 409 if it has changed since. */
    savePages: (pages: SimplePage[], revision: number, sources?: SimpleViewContent[]) =>
      saveSimpleView({ scope, revision, value: { pages }, sources }),
    /** The person may see work in figures here. */
    canWork: availableHomeWidgets(access).includes('tasks'),
  }
}
