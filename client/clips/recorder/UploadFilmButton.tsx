import { UploadClipButton } from '#client/clips/library/UploadClipButton.tsx'
import { uploadsTo, clipTarget } from '#client/clips/library/uploads.ts'
import { closeRecorder, type ReturnContext } from '#client/clips/shared/recordClip.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { navigateToAppLink } from '#client/core/navigation/deepLinks.ts'
import { uploadFiles } from '#client/files/shared/uploadFiles.tsx'

interface UploadFilmButtonProps {
  workspaceId: string
  returnContext?: ReturnContext
}

/** For films that were made elsewhere, and for browsers that do not record. */
export function UploadFilmButton({ workspaceId, returnContext }: UploadFilmButtonProps) {
  function upload(files: File[]) {
    closeRecorder()
    if (returnContext) return returnContext.upload(files)
    void uploadFiles(uploadsTo(workspaceId), files, clipTarget(workspaceId))
    navigateToAppLink(createPageUrl('Clips')) // which shows how far they are
  }
  return <UploadClipButton onFiles={upload} />
}
