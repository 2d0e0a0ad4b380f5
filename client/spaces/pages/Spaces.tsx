import { useEffect } from 'react'
import { Link, Navigate, useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { interactionSpaceLink } from '#client/interactions/shared/interactionNativeResources.ts'
import { ArchivedPlaces } from '#client/spaces/ArchivedPlaces.tsx'
import { useText } from '#client/spaces/copy.ts'
import type { SpaceContents } from '#client/spaces/shared/arrangePlaces.ts'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { SpaceListCard } from '#client/spaces/shared/SpaceListCard.tsx'
import { usePinnedSpaces } from '#client/spaces/shared/treePreferences.ts'
import { useHierarchy } from '#client/spaces/shared/useHierarchy.ts'
import { useSpaceSummary } from '#client/spaces/shared/useSpaceSummary.ts'
import { SpaceCard } from '#client/spaces/SpaceCard.tsx'
import { TreeOf } from '#client/spaces/tree/TreeOf.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { useWorkOverview } from '#client/ui/frame/useWorkOverview.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage, AppPageGrid } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptySpacesDrawing } from '#client/ui/kit/drawings.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** The spaces of the workspace. */
export default function Spaces() {
  const t = useText()
  const { canManageSpaces } = useWorkspaceAccess()
  const workspaceId = useShellContext()?.workspace?.id ?? ''
  const { spaces, shared, isLoading, error, reload } = useHierarchy()
  const summaryOf = useSpaceSummary(useWorkOverview().overview?.openTasks)
  const [pinned, changePinned] = usePinnedSpaces(workspaceId)
  useWish(workspaceId, spaces, isLoading)

  const inOrder = [true, false].flatMap(isPinned =>
    spaces.flatMap(contents => (pinned.includes(contents.space.id) === isPinned ? [{ contents, isPinned }] : [])),
  )
  const create = (label: string) =>
    canManageSpaces && (
      <Button onClick={() => showSpaceDialog({ asks: 'new space', workspaceId })}>
        <RiridaPlus size={16} />
        {label}
      </Button>
    )
  const isEmpty = !spaces.length && !shared.length
  // Search and notices know an interaction, and not its space.
  const interaction = useSearchParams()[0].get('interaction')
  if (interaction) return <Navigate replace to={interactionSpaceLink({ id: interaction })} />
  return (
    <TreeOf workspaceId={workspaceId}>
      <AppPage>
        <AppPageHeader
          eyebrow={t('Workspace spaces')}
          title={t('Spaces')}
          description={t('Organize your work in dedicated spaces')}
          actions={
            <>
              <Button asChild variant="ghost">
                <Link to={createPageUrl('DeletedItems')}>{t('Deleted items')}</Link>
              </Button>
              {!isEmpty && create(t('Create Space'))}
            </>
          }
        />
        {isEmpty && (isLoading || error) ? (
          <UnreadRecords title={t('Spaces could not be loaded')} error={error} reload={reload} />
        ) : isEmpty ? (
          <AppEmptyState
            illustration={<EmptySpacesDrawing />}
            title={t('There are no spaces yet.')}
            description={
              canManageSpaces ? t('Create your first space to get started') : t('Spaces that you may open appear here.')
            }
            action={create(t('Create your first space'))}
          />
        ) : (
          spaces.length > 0 && (
            <AppPageGrid>
              {inOrder.map(({ contents, contents: { space }, isPinned }) => (
                <SpaceCard
                  key={space.id}
                  space={space}
                  summary={summaryOf(contents)}
                  isPinned={isPinned}
                  changePinned={changePinned}
                />
              ))}
            </AppPageGrid>
          )
        )}
        {canManageSpaces && <ArchivedPlaces />}
        {shared.length > 0 && (
          <section className="grid gap-xs">
            <SectionHeader title={t('Shared with you')} />
            <ul className="space-lists">
              {shared.map(list => (
                <SpaceListCard key={list.id} list={list} />
              ))}
            </ul>
          </section>
        )}
      </AppPage>
    </TreeOf>
  )
}

/** Does what another page asks for, once: `/Spaces?compose=list` or `?compose=space`. */
function useWish(workspaceId: string, spaces: SpaceContents[], isLoading: boolean) {
  const t = useText()
  const { canManageSpaces, canManageLists, loading } = useWorkspaceAccess()
  const [address, changeAddress] = useSearchParams()
  const wish = address.get('compose')
  useEffect(() => {
    if (!wish || loading || isLoading) return
    changeAddress(
      before => {
        before.delete('compose')
        return before
      },
      { replace: true },
    )
    if (wish === 'list' && !canManageLists) return
    const isOwn = (space: RecordOf<'Space'>) => space.workspace_id === workspaceId && !space.interaction_access
    const [first, ...others] = spaces.map(({ space }) => space).filter(isOwn)
    if (wish === 'list' && first)
      showSpaceDialog({ asks: 'new list', space: first, spaces: others.length ? [first, ...others] : undefined })
    else if (canManageSpaces) showSpaceDialog({ asks: 'new space', workspaceId })
    else if (wish === 'list') toast({ variant: 'destructive', title: t('A space is required to create a list.') })
  }, [wish, loading, isLoading, changeAddress, canManageLists, canManageSpaces, spaces, workspaceId, t])
}
