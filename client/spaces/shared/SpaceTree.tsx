import '#client/spaces/tree/tree.css'
import { useEffect, useMemo, useState } from 'react'
import { Link, useLocation } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/spaces/copy.ts'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { expandPlace, useHiddenSpaces, usePinnedSpaces } from '#client/spaces/shared/treePreferences.ts'
import { useHierarchy } from '#client/spaces/shared/useHierarchy.ts'
import { ListRow } from '#client/spaces/tree/ListRow.tsx'
import { SpaceRow } from '#client/spaces/tree/SpaceRow.tsx'
import { TreeContext, useTree } from '#client/spaces/tree/TreeContext.ts'
import { TreeOf } from '#client/spaces/tree/TreeOf.tsx'
import { useReadAgain } from '#client/spaces/tree/useReadAgain.ts'
import { useTreeOf } from '#client/spaces/tree/useTreeOf.ts'
import { useCurrentPlace } from '#client/spaces/useCurrentPlace.ts'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { KeptRoom } from '#client/ui/loaders/KeptRoom.tsx'
import { showCurrentRow } from '#client/ui/sidebar/showCurrentRow.ts'
import { SidebarRow, SidebarRowLabel } from '#client/ui/sidebar/SidebarRow.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** The spaces of a workspace as rows that open onto folders and lists. It goes by the workspace access around it. */
export function SpaceTree({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const { canManageSpaces } = useWorkspaceAccess()
  const { spaces, shared, unread, isLoading, error, reload } = useHierarchy(workspaceId)
  const [pinned] = usePinnedSpaces(workspaceId)
  const [hidden, changeHidden] = useHiddenSpaces(workspaceId)
  const tree = useTreeOf(workspaceId)
  useReadAgain(workspaceId, tree.isOpen)
  const { id: currentId, spaceId, folderId } = useCurrentPlace(workspaceId)
  // Whoever goes to a list sees where it is, however they got there.
  useEffect(() => {
    if (spaceId) expandPlace(spaceId, folderId)
  }, [currentId, spaceId, folderId])

  // Spaces change their places among the pinned ones, or among the others.
  const groups = useMemo(() => {
    const shown = spaces.filter(({ space }) => !hidden.includes(space.id))
    return [true, false].map(isPinned => {
      const contents = shown.filter(({ space }) => pinned.includes(space.id) === isPinned)
      return { contents, movable: canManageSpaces ? contents.map(({ space }) => space).filter(isSettled) : [] }
    })
  }, [spaces, hidden, pinned, canManageSpaces])

  const missing = unread.folders ? t('Folders could not be loaded.') : unread.lists && t('Lists could not be loaded.')
  // Spaces whose lists are still on their way would look empty.
  const isWaiting = isLoading && !spaces.some(({ folders, lists }) => folders.length || lists.length)
  useEffect(
    () => (currentId && !isWaiting ? showCurrentRow([`tree-${folderId}`, `tree-${spaceId}`]) : undefined),
    [currentId, isWaiting, folderId, spaceId],
  )
  return (
    <KeptRoom name={`spaces:${workspaceId}`} isWaiting={isWaiting}>
      {isWaiting ? (
        <TreeSkeleton />
      ) : (
        <TreeContext value={tree}>
          <TaskShortcuts workspaceId={workspaceId} />
          {groups.map(({ contents, movable }) =>
            contents.map(each => {
              const row = (
                <SpaceRow key={each.space.id} group={movable} currentId={currentId} missing={missing} {...each} />
              )
              const { id, workspace_id } = each.space
              if (!workspace_id || workspace_id === workspaceId) return row
              return (
                <TreeOf key={id} workspaceId={workspace_id}>
                  {row}
                </TreeOf>
              )
            }),
          )}
          {shared.length > 0 && <SharedLists lists={shared} currentId={currentId} />}
          {spaces.some(({ space }) => hidden.includes(space.id)) && (
            <SidebarRow>
              <button type="button" onClick={() => changeHidden(() => [])}>
                <RiridaEye size={16} />
                <SidebarRowLabel>{t('Show hidden spaces')}</SidebarRowLabel>
              </button>
            </SidebarRow>
          )}
          {((error && !spaces.length) || missing) && (
            <Button variant="ghost" size="sm" data-sidebar-retry-state="spaces" onClick={reload}>
              {t('Could not load. Retry')}
            </Button>
          )}
          {!error && !spaces.length && !shared.length && (
            <p className="tree-nothing">
              {t('There are no spaces yet.')}{' '}
              {canManageSpaces && (
                <Button variant="link" onClick={() => showSpaceDialog({ asks: 'new space', workspaceId })}>
                  {t('Create Space')}
                </Button>
              )}
            </p>
          )}
        </TreeContext>
      )}
    </KeptRoom>
  )
}

/** Those that exist only on this page yet have no place in the order, nor do those of a partner. */
const isSettled = (space: RecordOf<'Space'> & { optimistic?: boolean; interaction_access?: unknown }) =>
  !space.optimistic && !space.interaction_access

const shortcuts = [
  { tab: 'workspace', label: 'All Tasks', icon: RiridaPlainTasks },
  { tab: 'shared', label: 'Shared with me', icon: RiridaShare },
] as const

/** Tasks of the whole workspace, whichever space they lie in. */
function TaskShortcuts({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const { isOpen, addressOf, follow } = useTree()
  const { pathname, search } = useLocation()
  // The page is about the open workspace, also when the address is one of before.
  const shown = isOpen && pathname === createPageUrl('MyTasks') && new URLSearchParams(search).get('tab')
  return shortcuts.map(({ tab, label, icon: Icon }) => (
    <SidebarRow key={tab}>
      <Link
        to={addressOf('MyTasks', { tab, workspace: workspaceId })}
        aria-current={shown === tab ? 'page' : undefined}
        onClick={follow}
      >
        <Icon size={16} />
        <SidebarRowLabel>{t(label)}</SidebarRowLabel>
      </Link>
    </SidebarRow>
  ))
}

interface SharedListsProps {
  lists: RecordOf<'List'>[]
  currentId: string
}

/** Lists from spaces that the person does not see. */
function SharedLists({ lists, currentId }: SharedListsProps) {
  const t = useText()
  // When a space is deleted, its lists go a moment later, and must not flash up here.
  const [isCertain, setIsCertain] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setIsCertain(true), 500)
    return () => clearTimeout(timer)
  }, [])
  if (!isCertain) return null
  return (
    <div>
      <p className="tree-group">{t('Shared with you')}</p>
      <LongList rows={lists} rowHeight="var(--sidebar-row-h)">
        {list => <ListRow key={list.id} list={list} siblings={lists} level={0} isCurrent={list.id === currentId} />}
      </LongList>
    </div>
  )
}

export function TreeSkeleton() {
  const t = useText()
  return (
    <output aria-label={t('Loading…')} className="block">
      {['w-1/2', 'w-2/3', 'w-1/3'].map(width => (
        <div key={width} className="sidebar-row px-sm">
          <Skeleton className={width} />
        </div>
      ))}
    </output>
  )
}
