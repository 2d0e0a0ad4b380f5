import { useState } from 'react'
import { Link } from 'react-router'
import type { InteractionTabProps } from '#client/interactions/InteractionTab.ts'
import { interactionSpaceLink } from '#client/interactions/shared/interactionNativeResources.ts'
import { ArchivedContainers } from '#client/interactions/work/ArchivedContainers.tsx'
import { BringFolder } from '#client/interactions/work/BringFolder.tsx'
import { ContainerCard } from '#client/interactions/work/ContainerCard.tsx'
import { useText } from '#client/interactions/work/copy.ts'
import { NewContainer } from '#client/interactions/work/NewContainer.tsx'
import { useSharedWork } from '#client/interactions/work/useSharedWork.ts'
import { RiridaSpaces } from '#client/ui/icons/RiridaSpaces.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { interactionWorkspaceId } from '#common/interactions/places.ts'
import { arrangeContainers } from '#common/interactions/work/containers.ts'

/** The folders and lists that both sides work in, and who reaches them. */
export default function SharedSpaceTab({ interaction, workspaceId }: InteractionTabProps) {
  const t = useText()
  const state = useSharedWork(interaction.id, workspaceId)
  const [openId, setOpenId] = useState<string>()
  const { work, error, reload } = state
  const canManage = interaction.status === 'ACTIVE' && interaction.capabilities.can_manage_containers
  if (!work) return <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />

  const shown = arrangeContainers(work.containers)
  return (
    <div className="grid gap-lg">
      <SectionHeader
        title={t('Shared space')}
        description={t(
          'Its folders and lists hold tasks as everywhere else. Both sides see each other’s changes at once.',
        )}
        action={
          <div className="flex flex-wrap gap-sm">
            {canManage && workspaceId === interactionWorkspaceId(interaction) && (
              <BringFolder interaction={interaction} workspaceId={workspaceId} state={state} />
            )}
            <Button asChild variant="secondary">
              <Link to={interactionSpaceLink(interaction)}>
                <RiridaSpaces size={16} />
                {t('Open space')}
              </Link>
            </Button>
          </div>
        }
      />
      {canManage && <NewContainer interaction={interaction} workspaceId={workspaceId} state={state} />}
      {shown.length > 0 ? (
        <ul className="grid gap-xs">
          {shown.map(({ container, depth }) => (
            <ContainerCard
              key={container.id}
              container={container}
              depth={depth}
              interaction={interaction}
              workspaceId={workspaceId}
              state={state}
              canManage={canManage}
              isOpen={container.id === openId}
              onToggle={() => setOpenId(container.id === openId ? undefined : container.id)}
            />
          ))}
        </ul>
      ) : (
        <AppEmptyState
          icon={RiridaSpaces}
          title={t('Nothing is shared yet')}
          description={canManage ? t('Add a list, and both sides can begin to work.') : undefined}
        />
      )}
      {canManage && <ArchivedContainers interaction={interaction} workspaceId={workspaceId} state={state} />}
    </div>
  )
}
