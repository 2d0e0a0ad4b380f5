import { Link, useNavigate } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { openSharing } from '#client/sharing/shared/openSharing.ts'
import { useOwnLevel } from '#client/sharing/shared/useOwnLevel.ts'
import { RefusedNotice } from '#client/tasks/RefusedNotice.tsx'
import { UnsentNotice } from '#client/tasks/UnsentNotice.tsx'
import { deleteView } from '#client/tasks/views/data.ts'
import { AddViewButton } from '#client/tasks/views/saved/AddViewButton.tsx'
import { useText } from '#client/tasks/views/saved/copy.ts'
import { openViewEditor } from '#client/tasks/views/saved/openViewEditor.ts'
import { useViewPlace } from '#client/tasks/views/saved/useViewPlace.ts'
import { ViewTasks } from '#client/tasks/views/saved/ViewTasks.tsx'
import { viewTypeOf } from '#client/tasks/views/saved/viewTypes.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import { allows } from '#common/access/reach.ts'
import type { RecordOf } from '#common/core/records.ts'

/** One saved view, in the layout of its type. */
export function SavedView({ view }: { view: RecordOf<'View'> }) {
  const t = useText()
  const type = viewTypeOf(view)
  const place = useViewPlace()(view)
  return (
    <AppPage
      data-ririda-layout="table"
      className={classNames('task-list-page', type.type === 'BOARD' && 'task-list-page--board')}
    >
      <AppPageHeader
        eyebrow={
          <>
            <Link to={createPageUrl('ViewPage')}>{t('Views')}</Link>
            {place && (
              <>
                {' '}
                · <bdi>{place}</bdi>
              </>
            )}
          </>
        }
        title={
          <span className="flex items-center gap-sm">
            <bdi>{view.name}</bdi>
            {view.is_private && <RiridaLock size={16} title={t('Private View')} className="flex-none text-muted" />}
          </span>
        }
        actions={<ViewActions view={view} />}
      />
      <UnsentNotice />
      <RefusedNotice />
      <ViewTasks view={view} />
    </AppPage>
  )
}

function ViewActions({ view }: { view: RecordOf<'View'> }) {
  const t = useText()
  const navigate = useNavigate()
  const { user } = useAuth()
  const { may, isOwner } = useWorkspaceAccess()
  const { confirm } = useAppDialogs()
  const isOwn = normalizeEmail(view.created_by) === normalizeEmail(user?.email)
  const level = useOwnLevel({ kind: 'View', id: view.id })
  const mayEdit = isOwn || (!view.is_protected && allows(level ?? 'VIEW', 'EDIT'))

  async function remove() {
    const isSure = await confirm({
      tone: 'danger',
      title: t('Remove this view?'),
      description: view.name,
      confirmLabel: t('Remove'),
      cancelLabel: t('Cancel'),
    })
    if (!isSure) return
    await navigate(createPageUrl('ViewPage'), { replace: true })
    await attempt(() => deleteView({ view_id: view.id }), { failed: t('The view was not removed.') })
  }
  return (
    <>
      {may('create_views') && mayEdit && (
        <RiridaIconButton label={t('Edit view')} onClick={() => openViewEditor({ view })}>
          <RiridaPencil size={16} />
        </RiridaIconButton>
      )}
      {isOwn && (
        <RiridaIconButton label={t('Share')} onClick={() => openSharing('View', view)}>
          <RiridaShare size={16} />
        </RiridaIconButton>
      )}
      {(isOwn || isOwner) && (
        <RiridaIconButton label={t('Remove')} onClick={() => void remove()}>
          <RiridaTrash size={16} />
        </RiridaIconButton>
      )}
      {may('create_views') && <AddViewButton variant="secondary" className="max-md:hidden" />}
    </>
  )
}
