import { useCallback } from 'react'
import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasEarlierPage } from '#client/core/navigation/hasEarlierPage.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'

export interface PlaceOptions {
  /** The one in which the page lies, if it lies in any. */
  workspace?: string | null
  /** The page that leads there has nothing to go back to. */
  replace?: boolean
}

/** Goes to a page in any workspace. Answers whether the person has got there: if not, they have been told. */
export function useOpenPlace() {
  const navigate = useNavigate()
  const openWorkspace = useShellContext()?.openWorkspace
  return useCallback(
    async (url: string, { workspace, replace = false }: PlaceOptions = {}) => {
      if (!workspace || !openWorkspace || workspace === getActiveWorkspaceId()) {
        await navigate(url, { replace })
        return true
      }
      // The page takes the place of what leads there. In a new tab, the way back from the other workspace leads to the inbox instead.
      // The router does not mind: it reads the address then.
      const here = hasEarlierPage() ? url : createPageUrl('Inbox')
      if (replace) window.history.replaceState(window.history.state, '', here)
      return openWorkspace(workspace, url)
    },
    [navigate, openWorkspace],
  )
}
