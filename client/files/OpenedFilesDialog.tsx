import { useState } from 'react'
import MediaViewerModal from '#client/files/shared/MediaViewerModal.tsx'
import type { OpenedFiles } from '#client/files/shared/openFiles.ts'

export default function OpenedFilesDialog({ files, file, onClose }: OpenedFiles & { onClose: () => void }) {
  const [shown, setShown] = useState(file)
  return <MediaViewerModal files={files} file={shown} onShow={setShown} onClose={onClose} />
}
