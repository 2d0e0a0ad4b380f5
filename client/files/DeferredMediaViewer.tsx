import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { MediaViewerProps } from '#client/files/shared/MediaViewerModal.tsx'

const MediaViewerModal = lazyPage(() => import('#client/files/shared/MediaViewerModal.tsx'), 'MediaViewerModal')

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
