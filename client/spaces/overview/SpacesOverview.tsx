import { useMemo } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { ArchivedPlaces } from '#client/spaces/ArchivedPlaces.tsx'
import { useText } from '#client/spaces/overview/copy.ts'
import { SpaceOverviewCard } from '#client/spaces/overview/SpaceOverviewCard.tsx'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { useHierarchy } from '#client/spaces/shared/useHierarchy.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppPageGrid } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { SectionState } from '#client/ui/settings/SectionState.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** The server counts the tasks, and only the numbers are shown. */
const taskCounts = {
  query: { parent_task_id: null },
  projection: 'task_list',
  countBy: 'space_id',
  limit: 1,
} as const

/** What is granted on the spaces, each by its id. */
const spaceGrants = { query: { entity_type: 'Space' }, limit: 1000 } as const

/** Every space of the workspace, with what it holds and who reaches it. */
export default function SpacesOverview() {
  const t = useText()
  const { workspace } = useWorkspaceAccess()
  const { spaces, isLoading, error, reload } = useHierarchy()
  const { counts } = useRecords('Task', taskCounts)
  const grants = useRecords('EntityAccess', spaceGrants, { isWhole: true })
  const { everybody, members, teams } = useMemberDirectory()
  const { record } = useRecord('Workspace', workspace?.id)
  const grantsOf = useMemo(() => {
    const bySpace = new Map<string, RecordOf<'EntityAccess'>[]>()
    for (const grant of grants.records) bySpace.set(grant.entity_id, [...(bySpace.get(grant.entity_id) ?? []), grant])
    return bySpace
  }, [grants.records])

  return (
    <SectionState
      label={t('Spaces')}
      isLoading={isLoading && !spaces.length}
      error={!spaces.length && error}
      onRetry={reload}
    >
      <div className="grid gap-lg">
        <SectionHeader
          title={t('Spaces')}
          action={
            <Button
              size="sm"
              variant="secondary"
              onClick={() => showSpaceDialog({ asks: 'new space', workspaceId: workspace?.id ?? '' })}
            >
              <RiridaPlus size={16} />
              {t('Create Space')}
            </Button>
          }
        />
        {!spaces.length && <p className="text-muted">{t('There are no spaces yet.')}</p>}
        <AppPageGrid>
          {spaces.map(contents => (
            <SpaceOverviewCard
              key={contents.space.id}
              {...contents}
              taskCount={counts && (counts[contents.space.id] ?? 0)}
              accesses={grantsOf.get(contents.space.id)}
              directory={members}
              everybody={everybody}
              teams={teams}
              ownerEmail={record?.owner_email}
            />
          ))}
        </AppPageGrid>
        <ArchivedPlaces />
      </div>
    </SectionState>
  )
}
