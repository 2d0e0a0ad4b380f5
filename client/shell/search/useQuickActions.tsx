import { useState } from 'react'
import { useLocation } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useRecentPlaces } from '#client/shell/home/useRecentPlaces.tsx'
import { useText } from '#client/shell/search/copy.ts'
import type { RowGroup, SearchRow } from '#client/shell/search/FoundRow.tsx'
import { useOpenAddress } from '#client/shell/search/useOpenAddress.ts'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { useHasTasks } from '#client/ui/frame/useHasTasks.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaPlainInbox } from '#client/ui/icons/RiridaPlainInbox.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'

/** So many show without being asked for. */
const LATEST = 5

/** What the search offers by itself. `showAnew` is called when other lines take the place of these. */
export function useQuickActions(isSearch: boolean, showAnew: () => void): RowGroup[] {
  const t = useText()
  const open = useOpenAddress()
  const { workspace } = useShellContext() ?? {}
  const hasTasks = useHasTasks()
  const [showsRecent, setShowsRecent] = useState(false)
  const { pathname, search } = useLocation()

  const { shown, isLoading } = useRecentPlaces(workspace?.id ?? '')
  const recent = shown.map(({ item, title, detail }): SearchRow => ({
    key: `${item.type}:${item.id}`,
    icon: <RiridaClock size={16} />,
    title,
    details: [detail],
    choose: () => open(item.href, item.workspaceId),
  }))
  if (showsRecent && !isSearch)
    return [{ key: 'recent', heading: recent.length ? t('Recent items') : t('Nothing opened yet.'), rows: recent }]

  const actions: (SearchRow | false)[] = [
    hasTasks && {
      key: 'create-task',
      icon: <RiridaPlus size={16} />,
      title: t('Create task'),
      names: [t('New task'), t('Add Task')],
      choose: () => openTaskCreation(),
    },
    hasPage('Inbox') && {
      key: 'inbox',
      icon: <RiridaPlainInbox size={16} />,
      title: t('Go to Inbox'),
      choose: () => open(createPageUrl('Inbox')),
    },
    hasTasks && {
      key: 'my-tasks',
      icon: <RiridaPlainTasks size={16} />,
      title: t('My Tasks'),
      choose: () => open(createPageUrl('MyTasks')),
    },
    {
      key: 'recent',
      icon: <RiridaClock size={16} />,
      title: t('Recent items'),
      choose() {
        setShowsRecent(true)
        showAnew()
        return false
      },
    },
  ]
  // Most people go back to where they have just been.
  const latest = recent.filter((_, at) => shown[at]!.item.href !== pathname + search).slice(0, LATEST)
  return [
    { key: 'actions', rows: actions.filter(action => !!action) },
    ...(latest.length && !isLoading ? [{ key: 'latest', heading: t('Recent items'), rows: latest }] : []),
  ]
}
