import { Suspense, useState, useSyncExternalStore } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { canonicalAppUrl } from '#client/core/navigation/appAddresses.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/sharing/copy.ts'
import { createSharing } from '#client/sharing/createSharing.ts'
import type { OpenedSharing } from '#client/sharing/shared/openSharing.ts'
import { SharedWith } from '#client/sharing/SharedWith.tsx'
import { findTaskLink } from '#client/tasks/shared/findTaskLink.ts'
import { localizeBuiltinListName } from '#client/ui/destination/localizeBuiltinListName.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { PlaceAccess } from '#client/ui/frame/PlaceAccess.tsx'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogClose, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { defaultResourcePath, resourceKindLabel } from '#common/access/sharing.ts'
import type { LibraryKind } from '#common/documents/functions.ts'

const DocumentSharingSettings = lazyPage<{ kind: LibraryKind; id: string }>(
  () => import('#client/documents/shared/DocumentSharingSettings.tsx'),
  'DocumentSharingSettings',
)
const isDocument = (kind: OpenedSharing['kind']): kind is LibraryKind => kind.startsWith('Document')

interface SharingDialogProps extends OpenedSharing {
  onClose: () => void
}

/** Says who reaches a space, a folder, a list or a task, and lets those who manage it change that. */
export default function SharingDialog({ kind, item, onClose }: SharingDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { id } = item
  const [store] = useState(() => createSharing({ kind, id }))
  const { answer: sharing, error } = useSyncExternalStore(store.subscribe, store.getSnapshot)
  const name = localizeBuiltinListName('title' in item ? item.title : item.name, language)

  const copyLink = () =>
    attempt(
      async () => {
        await writeClipboardText(linkTo(kind, item))
        toast({ title: t('Link copied') })
      },
      { failed: t('Could not copy link. Try again.') },
    )

  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="md:w-[560px]" aria-describedby={undefined}>
        <DialogHeader icon={<RiridaShare size={18} />}>
          <div className="min-w-0">
            <DialogTitle className="line-clamp-2 wrap-anywhere" title={name}>
              {t('Share “{0}”', name)}
            </DialogTitle>
            <Location kind={kind} item={item} />
          </div>
        </DialogHeader>
        <div className="mt-lg grid gap-lg">
          {!!error && (
            <Notice tone="danger" onRetry={store.reload}>
              {t('Who can open this could not be loaded.')} {localizeUiError(error)}
            </Notice>
          )}
          {sharing ? (
            <PlaceAccess workspaceId={item.workspace_id}>
              <SharedWith kind={kind} item={item} store={store} sharing={sharing} />
              {isDocument(kind) && (
                <Suspense>
                  <DocumentSharingSettings kind={kind} id={id} />
                </Suspense>
              )}
            </PlaceAccess>
          ) : (
            !error && <Waiting />
          )}
        </div>
        <DialogFooter>
          <Button variant="ghost" className="me-auto" onClick={() => void copyLink()}>
            <RiridaLink size={16} />
            {isDocument(kind) ? t('Copy link for members') : t('Copy link')}
          </Button>
          <DialogClose>
            <Button>{t('Done')}</Button>
          </DialogClose>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

/** A library can lie in another workspace than the one that its readers have open. */
function linkTo(kind: OpenedSharing['kind'], { id, workspace_id: workspace }: OpenedSharing['item']) {
  if (kind === 'Task') return findTaskLink(id)
  if (kind === 'Doc') return window.location.origin + createPageUrl('Docs', { doc_id: id, workspace })
  if (kind === 'Canvas') return window.location.origin + createPageUrl('Canvases', { canvas_id: id, workspace })
  if (isDocument(kind)) return window.location.origin + createPageUrl('Documents', { workspace, node: id })
  return canonicalAppUrl('tasks', defaultResourcePath(kind, id))
}

/** What the item lies in, as far as the person sees it. */
function Location({ kind, item }: OpenedSharing) {
  const t = useText()
  const { language } = useLanguage()
  const { record: workspace } = useRecord('Workspace', item.workspace_id ?? undefined)
  const { spaces, folders, lists } = usePlaces(item.workspace_id ?? undefined)
  const { space_id, folder_id, list_id } = item as { space_id?: string; folder_id?: string; list_id?: string }
  const names = [
    workspace,
    spaces.find(({ id }) => id === space_id),
    folders.find(({ id }) => id === folder_id),
    lists.find(({ id }) => id === list_id),
  ].flatMap(place => (place ? [place.name] : []))
  return (
    <p aria-label={t('Shared resource location')} className="truncate type-caption text-muted">
      {resourceKindLabel(kind, language)}
      {names.map((name, at) => (
        <span key={at}>
          {at > 0 ? ' / ' : ' · '}
          <bdi>{name}</bdi>
        </span>
      ))}
    </p>
  )
}

function Waiting() {
  const t = useText()
  return (
    <output aria-label={t('Loading…')} className="grid gap-md">
      {['w-full', 'w-2/3', 'w-1/2'].map(width => (
        <Skeleton key={width} className={width} />
      ))}
    </output>
  )
}
