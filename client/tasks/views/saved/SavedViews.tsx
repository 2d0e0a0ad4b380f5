import '#client/tasks/views/saved/saved.css'
import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AddViewButton } from '#client/tasks/views/saved/AddViewButton.tsx'
import { useText } from '#client/tasks/views/saved/copy.ts'
import { useViewPlace } from '#client/tasks/views/saved/useViewPlace.ts'
import { viewTypeOf } from '#client/tasks/views/saved/viewTypes.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { isArrangementOf } from '#common/tasks/views/savedViews.ts'

/** All saved views of the workspace that the person may open. */
export function SavedViews() {
  const t = useText()
  const { language } = useLanguage()
  const { may } = useWorkspaceAccess()
  const placeOf = useViewPlace()
  const { records, isLoading, error, reload } = useRecords('View', { sort: 'name' }, { isWhole: true })
  const views = records.filter(view => !view.archived_at && !isArrangementOf(view, 'my-tasks'))
  const canAdd = may('create_views')
  return (
    <AppPage>
      <AppPageHeader
        title={t('Views')}
        description={t('Ways of looking at tasks that people keep and share.')}
        actions={canAdd && <AddViewButton />}
      />
      {!views.length && (isLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : !views.length ? (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('There is no saved view yet.')}
          description={canAdd && t('Add one, and everybody who may open its space finds it here.')}
        />
      ) : (
        <ul className="saved-views">
          {views.map(view => {
            const { icon: Icon, title } = viewTypeOf(view)
            return (
              <li key={view.id}>
                <Link to={createPageUrl('ViewPage', { view_id: view.id })}>
                  <Icon size={16} aria-hidden />
                  <span>
                    <bdi>{view.name}</bdi>
                    {view.is_private && <RiridaLock size={14} title={t('Private View')} />}
                  </span>
                  <small>{pickLanguageText(language, ...title)}</small>
                  <small>
                    <bdi>{placeOf(view)}</bdi>
                  </small>
                </Link>
              </li>
            )
          })}
        </ul>
      )}
    </AppPage>
  )
}
