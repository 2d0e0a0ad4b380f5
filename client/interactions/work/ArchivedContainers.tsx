import { useText } from '#client/interactions/work/copy.ts'
import { deleteContainer, restoreContainer } from '#client/interactions/work/data.ts'
import type { SharedWorkState } from '#client/interactions/work/useSharedWork.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { Interaction } from '#common/interactions/functions.ts'
import type { InteractionContainer } from '#common/interactions/work/containers.ts'

interface ArchivedContainersProps {
  interaction: Interaction
  workspaceId: string
  state: SharedWorkState
}

/** Folders and lists that were put away: they can come back, or go for good. What lies in one comes and goes with it. */
export function ArchivedContainers({ interaction, workspaceId, state }: ArchivedContainersProps) {
  const t = useText()
  const { confirm } = useAppDialogs()
  const { work, isBusy, change } = state
  const isAway = new Set(work!.containers.flatMap(({ id, archivedAt }) => (archivedAt ? id : [])))
  const away = work!.containers.filter(({ id, parentId }) => isAway.has(id) && !(parentId && isAway.has(parentId)))
  if (!away.length) return null
  const inputFor = ({ id: container_id }: InteractionContainer) => ({
    id: interaction.id,
    workspace_id: workspaceId,
    container_id,
  })

  async function remove(container: InteractionContainer) {
    const isSure = await confirm({
      tone: 'danger',
      title: t('Delete “{0}”?', container.name),
      description: t('Its tasks go with it. The workspace that holds the shared space can bring all of it back.'),
      confirmLabel: t('Delete'),
      cancelLabel: t('Cancel'),
    })
    if (isSure) await change(() => deleteContainer(inputFor(container)), t('Folder or list was not deleted'))
  }
  return (
    <section className="grid gap-xs">
      <h3 className="type-h3">{t('Archived')}</h3>
      <ul>
        {away.map(container => (
          <li key={container.id} className="flex min-h-row items-center gap-sm text-muted">
            <EntityIcon entity={container} type={container.type} size={16} />
            <bdi className="min-w-0 flex-1 truncate">{container.name}</bdi>
            <Button
              size="sm"
              variant="secondary"
              disabled={isBusy}
              aria-label={t('Restore {0}', container.name)}
              onClick={() =>
                void change(() => restoreContainer(inputFor(container)), t('Folder or list was not restored'))
              }
            >
              {t('Restore')}
            </Button>
            <Button
              size="sm"
              variant="ghost"
              disabled={isBusy}
              aria-label={t('Delete {0}', container.name)}
              onClick={() => void remove(container)}
            >
              {t('Delete')}
            </Button>
          </li>
        ))}
      </ul>
    </section>
  )
}
