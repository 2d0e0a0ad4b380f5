import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/spaces/copy.ts'
import { createList } from '#client/spaces/data.ts'
import { listsBySpace } from '#client/spaces/listsBySpace.ts'
import { AddByName } from '#client/spaces/shared/AddByName.tsx'
import { UnreadRecords } from '#client/spaces/shared/UnreadRecords.tsx'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** The lists of the workspace, space by space. */
export default function Spaces() {
  const t = useText()
  const { logout } = useAuth()
  const leave = (
    <Button variant="ghost" size="sm" onClick={() => void logout()}>
      {t('Sign out')}
    </Button>
  )
  return (
    <AppPage size="narrow">
      <AppPageHeader title={t('Spaces')} actions={leave} />
      <AllSpaces />
    </AppPage>
  )
}

function AllSpaces() {
  const t = useText()
  const spaces = useRecords('Space', { sort: 'name' }, { isWhole: true })
  const lists = useRecords('List', { sort: 'name' }, { isWhole: true })
  const groups = listsBySpace(spaces.records, lists.records)
  const error = spaces.error ?? lists.error
  const reload = () => [spaces, lists].forEach(each => each.reload())

  if (spaces.isLoading || lists.isLoading || (error && !groups.length))
    return <UnreadRecords error={error} reload={reload} />
  if (!groups.length)
    return (
      <AppEmptyState
        illustration={<EmptyListDrawing />}
        title={t('There is no list yet.')}
        description={t('Lists that you may open appear here.')}
      />
    )
  return groups.map(group => <SpaceSection key={group.space?.id ?? ''} {...group} />)
}

interface SpaceSectionProps {
  space: RecordOf<'Space'> | null
  lists: RecordOf<'List'>[]
}

function SpaceSection({ space, lists }: SpaceSectionProps) {
  const t = useText()
  const { canManageLists } = useWorkspaceAccess()
  const add = space && canManageLists && (
    <Popover>
      <PopoverTrigger>
        <Button variant="ghost" size="sm">
          {t('New list')}
        </Button>
      </PopoverTrigger>
      <PopoverContent align="end">
        <AddByName label={t('New list')} add={name => createList(name, space.id)} />
      </PopoverContent>
    </Popover>
  )
  return (
    <section className="grid gap-xs">
      <SectionHeader title={space ? <bdi>{space.name}</bdi> : t('Shared with you')} action={add} />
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
    </section>
  )
}
