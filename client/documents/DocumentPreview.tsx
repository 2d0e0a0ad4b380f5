import { Suspense, useEffect, useMemo, useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { openLibraryFile } from '#client/documents/data.ts'
import { useDocumentsPage } from '#client/documents/list/documentsPage.ts'
import { useNodes } from '#client/documents/useNodes.ts'
import type { MediaViewerProps } from '#client/files/shared/MediaViewerModal.tsx'
import { toast } from '#client/ui/feedback/toast.ts'

const MediaViewerModal = lazyPage<MediaViewerProps>(
  () => import('#client/files/shared/MediaViewerModal.tsx'),
  'MediaViewerModal',
)

/** A file of the library over the page. */
export function DocumentPreview({ id, onClose }: { id: string; onClose: () => void }) {
  const { download } = useDocumentsPage()
  const { record } = useRecord('DocumentEntry', id)
  const known = useMemo(() => (record ? [{ kind: 'DocumentEntry' as const, record }] : []), [record])
  const [item] = useNodes(known)
  const [opened, setOpened] = useState<{ id: string; path: string }>()
  useEffect(() => {
    let isWanted = true
    openLibraryFile({ id }).then(
      ({ path }) => isWanted && setOpened({ id, path }),
      error => isWanted && toast({ variant: 'destructive', title: localizeUiError(error) }),
    )
    return () => void (isWanted = false)
  }, [id])
  if (!item || opened?.id !== id) return null
  const { name, mimeType, size } = item
  const file = { id, file_url: opened.path, file_name: name, file_type: mimeType, size }
  return (
    <Suspense>
      <MediaViewerModal
        files={[file]}
        file={file}
        onShow={() => {}}
        onClose={onClose}
        onSave={item.downloadAllowed ? () => download(item) : null}
      />
    </Suspense>
  )
}
