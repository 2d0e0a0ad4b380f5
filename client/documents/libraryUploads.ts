import { addLibraryFile } from '#client/documents/data.ts'
import { goOnWithAll } from '#client/files/shared/goOnWithAll.ts'
import type { UploadTarget } from '#client/files/shared/uploadFiles.tsx'

const PREFIX = 'library:'

/** The files that somebody has put into a folder go by this name until they are there. */
export const uploadsInto = (workspaceId: string, folder: string) => `${PREFIX}${workspaceId}:${folder}`

/** Puts each file into the folder as soon as it has arrived, wherever the person is by then. */
export const folderTarget = (workspaceId: string, parent_id: string): UploadTarget => ({
  purpose: 'library_file',
  workspaceId,
  onUploaded: ({ id: upload_id, file_url }) =>
    addLibraryFile({ workspace_id: workspaceId, parent_id, file_url, upload_id }),
})

/** Goes on with large files that an earlier page has left, also of folders that nobody opens now. */
export const goOnWithLibraryFiles = () =>
  goOnWithAll(PREFIX, editor => {
    const [workspaceId = '', ...folder] = editor.slice(PREFIX.length).split(':')
    return folderTarget(workspaceId, folder.join(':'))
  })
