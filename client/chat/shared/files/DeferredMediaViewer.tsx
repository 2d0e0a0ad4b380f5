import { Suspense } from 'react'
import type { MediaViewerProps } from '#client/chat/shared/files/MediaViewerModal.tsx'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'

const MediaViewerModal = lazyPage(() => import('#client/chat/shared/files/MediaViewerModal.tsx'), 'MediaViewerModal')

/** The viewer, whose code comes when somebody opens the first file. */
export const DeferredMediaViewer = <File extends object>({
  file,
  ...props
}: Omit<MediaViewerProps<File>, 'file'> & { file?: File }) =>
  file && (
    <Suspense>
      <MediaViewerModal {...(props as unknown as MediaViewerProps)} file={file} />
    </Suspense>
  )
