import { Suspense, useEffect, useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { openLibraryFile } from '#client/documents/data.ts'
import type { MediaViewerProps } from '#client/files/shared/MediaViewerModal.tsx'
import { toast } from '#client/ui/feedback/toast.ts'

const MediaViewerModal = lazyPage<MediaViewerProps>(
  () => import('#client/files/shared/MediaViewerModal.tsx'),
  'MediaViewerModal',
)

/** A file of the library over the page. */
export function DocumentPreview({ id, onClose }: { id: string; onClose: () => void }) {
  const { record } = useRecord('DocumentEntry', id)
  const [opened, setOpened] = useState<{ id: string; path: string }>()
  useEffect(() => {
    let isWanted = true
    openLibraryFile({ id }).then(
      ({ path }) => isWanted && setOpened({ id, path }),
      error => isWanted && toast({ variant: 'destructive', title: localizeUiError(error) }),
    )
    return () => void (isWanted = false)
  }, [id])
  if (!record || opened?.id !== id) return null
  const { name, mime_type, size } = record
  const file = { id, file_url: opened.path, file_name: name, file_type: mime_type, size }
  return (
    <Suspense>
      <MediaViewerModal files={[file]} file={file} onShow={() => {}} onClose={onClose} />
    </Suspense>
  )
}
