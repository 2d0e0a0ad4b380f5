import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/spaces/copy.ts'
import { addPlace } from '#client/spaces/data.ts'
import { AddByName } from '#client/spaces/shared/AddByName.tsx'
import type { SpaceContents } from '#client/spaces/shared/arrangePlaces.ts'
import { UnreadRecords } from '#client/spaces/shared/UnreadRecords.tsx'
import { useHierarchy } from '#client/spaces/shared/useHierarchy.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'

/** The lists of the workspace, space by space. */
export default function Spaces() {
  const t = useText()
  return (
    <AppPage size="narrow">
      <AppPageHeader title={t('Spaces')} />
      <AllSpaces />
    </AppPage>
  )
}

function AllSpaces() {
  const t = useText()
  const { spaces, shared, isLoading, error, reload } = useHierarchy()

  if (isLoading || (error && !spaces.length && !shared.length)) return <UnreadRecords error={error} reload={reload} />
  if (!spaces.length && !shared.length)
    return (
      <AppEmptyState
        illustration={<EmptyListDrawing />}
        title={t('There is no list yet.')}
        description={t('Lists that you may open appear here.')}
      />
    )
  return (
    <>
      {spaces.map(contents => (
        <SpaceSection key={contents.space.id} {...contents} />
      ))}
      {shared.length > 0 && (
        <section className="grid gap-xs">
          <SectionHeader title={t('Shared with you')} />
          <ListLinks lists={shared} />
        </section>
      )}
    </>
  )
}

function SpaceSection({ space, folders, lists }: SpaceContents) {
  const t = useText()
  const { canManageLists } = useWorkspaceAccess()
  const add = canManageLists && (
    <Popover>
      <PopoverTrigger>
        <Button variant="ghost" size="sm">
          {t('New list')}
        </Button>
      </PopoverTrigger>
      <PopoverContent align="end">
        <AddByName label={t('New list')} add={name => addPlace('List', space, { name, space_id: space.id })} />
      </PopoverContent>
    </Popover>
  )
  return (
    <section className="grid gap-xs">
      <SectionHeader title={<bdi>{space.name}</bdi>} action={add} />
      {folders.map(({ folder, lists }) => (
        <section key={folder.id}>
          <h3 className="type-caption text-muted">
            <bdi>{folder.name}</bdi>
          </h3>
          <ListLinks lists={lists} />
        </section>
      ))}
      <ListLinks lists={lists} />
    </section>
  )
}

function ListLinks({ lists }: Pick<SpaceContents, 'lists'>) {
  const t = useText()
  return (
    <ul>
      {lists.map(list => (
        <li key={list.id}>
          <Link
            to={createPageUrl('ListView', { list_id: list.id })}
            className="-mx-sm flex h-row items-center gap-sm rounded-md px-sm hover:bg-hover max-md:h-touch"
          >
            <bdi className="truncate">{list.name}</bdi>
            {list.is_private && <RiridaLock size={14} title={t('Private')} className="flex-none text-muted" />}
          </Link>
        </li>
      ))}
    </ul>
  )
}
