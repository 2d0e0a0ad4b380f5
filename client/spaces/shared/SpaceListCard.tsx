import './cards.css'
import { memo } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FormCount } from '#client/forms/shared/FormCount.tsx'
import { useText } from '#client/spaces/copy.ts'
import { localizeBuiltinListName } from '#client/ui/destination/localizeBuiltinListName.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { usePlaceMenu } from '#client/ui/sidebar/usePlaceMenu.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { isFormList } from '#common/spaces/isFormList.ts'

const ListActions = lazyPage(() => import('#client/spaces/actions/ListActions.tsx'), 'ListActions')

interface SpaceListCardProps {
  list: RecordOf<'List'>
  /** Missing as long as nobody has counted. */
  taskCount?: number
}

/** A list on the page of its space, with the number of its tasks. It stands in a `ul`. */
export const SpaceListCard = memo(function SpaceListCard({ list, taskCount }: SpaceListCardProps) {
  const t = useText()
  const { language } = useLanguage()
  const name = localizeBuiltinListName(list.name, language)
  const { menuButton, openMenu } = usePlaceMenu({ name, label: t('List actions'), menu: <ListActions list={list} /> })
  return (
    <li className="space-list-card">
      <Link to={createPageUrl('ListView', { list_id: list.id })} onContextMenu={openMenu}>
        <EntityIcon entity={list} type="LIST" size={16} />
        <bdi className="truncate">{name}</bdi>
        {list.is_private && <RiridaLock size={14} title={t('Private')} className="flex-none text-muted" />}
        {isFormList(list) ? (
          <span className="space-card-count">
            <FormCount listId={list.id} />
          </span>
        ) : (
          taskCount !== undefined && (
            <span className="space-card-count">{taskCount === 1 ? t('1 task') : t('{0} tasks', taskCount)}</span>
          )
        )}
      </Link>
      {menuButton}
    </li>
  )
})
