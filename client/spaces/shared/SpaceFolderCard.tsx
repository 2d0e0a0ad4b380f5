import './cards.css'
import type { ReactNode } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useMayOnlyRead } from '#client/sharing/shared/useMayOnlyRead.ts'
import { useText } from '#client/spaces/copy.ts'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { useTree } from '#client/spaces/tree/TreeContext.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { usePlaceMenu } from '#client/ui/sidebar/usePlaceMenu.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

const FolderActions = lazyPage(() => import('#client/spaces/actions/FolderActions.tsx'), 'FolderActions')

interface SpaceFolderCardProps {
  /** Missing in a preview, where nobody can do anything with the folder. */
  space?: RecordOf<'Space'>
  folder: RecordOf<'Folder'>
  listCount: number
  /** Missing as long as nobody has counted. */
  taskCount?: number
  /** Its lists. */
  children: ReactNode
}

/** A folder on the page of its space, with its lists. */
export function SpaceFolderCard({ space, folder, listCount, taskCount, children }: SpaceFolderCardProps) {
  const t = useText()
  const { name } = folder
  const { menuButton, openMenu } = usePlaceMenu({
    name,
    label: t('Folder actions'),
    menu: !!space && <FolderActions space={space} folder={folder} />,
  })
  const lists = listCount === 1 ? t('1 list') : t('{0} lists', listCount)
  const tasks = taskCount === 1 ? t('1 task') : taskCount !== undefined && t('{0} tasks', taskCount)
  return (
    <section className="space-folder-card">
      <header onContextMenu={openMenu}>
        <EntityIcon entity={folder} type="FOLDER" size={16} />
        <h2 className="truncate">
          <bdi className="block truncate">{name}</bdi>
        </h2>
        <span className="space-card-count">{joinFacts([lists, tasks])}</span>
        {menuButton}
      </header>
      {listCount ? (
        <ul className="space-lists">{children}</ul>
      ) : (
        <p>
          {t('No lists in this folder.')} {space && <FirstList space={space} folder={folder} />}
        </p>
      )}
    </section>
  )
}

function FirstList(place: { space: RecordOf<'Space'>; folder: RecordOf<'Folder'> }) {
  const t = useText()
  const { canManageLists } = useTree()
  const mayOnlyRead = useMayOnlyRead({ kind: 'Folder', id: place.folder.id })
  if (!canManageLists || mayOnlyRead || place.space.is_archived) return null
  return (
    <Button variant="link" onClick={() => showSpaceDialog({ asks: 'new list', ...place })}>
      {t('New list')}
    </Button>
  )
}
