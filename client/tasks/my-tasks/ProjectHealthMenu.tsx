import { openProjectHealth } from '#client/planning/shared/health/openProjectHealth.ts'
import { useText } from '#client/tasks/my-tasks/copy.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { RiridaGauge } from '#client/ui/icons/RiridaGauge.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { compareHierarchyOrder } from '#common/spaces/hierarchyOrder.ts'

/** Shows how a space is doing to whoever looks at the tasks of all of them. */
export function ProjectHealthMenu() {
  const t = useText()
  const spaces = usePlaces().spaces.filter(({ is_archived }) => !is_archived)
  if (!spaces.length) return null
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <Button variant="outline" size="icon" aria-label={t('Project health')} data-tooltip={t('Project health')}>
          <RiridaGauge size={16} />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuLabel>{t('Project health')}</DropdownMenuLabel>
        {spaces.toSorted(compareHierarchyOrder).map(space => (
          <DropdownMenuItem key={space.id} onSelect={() => openProjectHealth({ of: 'Space', place: space })}>
            <bdi>{space.name}</bdi>
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
